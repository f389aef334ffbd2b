#pragma once

// Makes every class known that scene files name. Called once, before the first scene.
void RegisterGame();
