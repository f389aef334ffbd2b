// Lets the game start without a network: what browser/page.js has kept is taken from there.

addEventListener('install', () => skipWaiting());
addEventListener('activate', event => event.waitUntil(clients.claim()));
addEventListener('fetch', event => event.respondWith(answer(event.request)));

async function answer(request) {
	const cache = await caches.open('game');
	return await cache.match(request.mode === 'navigate' ? './' : request) ?? fetch(request);
}
