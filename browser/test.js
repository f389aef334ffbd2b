// Plays the built page in a real browser, by touch, as a child does on a tablet:
//
//	node test.js FOLDER [PICTURES]    # the page, and where to put a picture of each moment

'use strict';
const { spawn } = require('child_process');
const crypto = require('crypto'), fs = require('fs'), http = require('http'), os = require('os'), path = require('path');

const [folder, pictures] = process.argv.slice(2);
const width = 1024, height = 768;
const sleep = ms => new Promise(done => setTimeout(done, ms));
const fail = message => { throw new Error(message); };

// ---- A web server like any other

const types = { '.html': 'text/html', '.js': 'text/javascript', '.wasm': 'application/wasm', '.svg': 'image/svg+xml',
	'.json': 'application/json', '.png': 'image/png' };
const read = name => fs.readFileSync(path.join(folder, name));
const newer = new Map(); // what a newer game has in the place of the old one's files
let partTime = 100; // ms until a part comes; Infinity: the network takes all questions and never answers
const notLostYet = new Set(); // files whose next request is lost

const server = http.createServer(async (request, response) => {
	const { pathname } = new URL(request.url, 'http://localhost');
	const name = pathname.endsWith('/') ? pathname + 'index.html' : pathname, ending = path.extname(name);
	if (partTime === Infinity) return;
	if (notLostYet.delete(name)) return response.writeHead(503).end();
	if (ending === '.part') await sleep(partTime);
	const isGone = newer.size && ending === '.part' && !newer.has(name);
	if (isGone || !(newer.has(name) || fs.existsSync(path.join(folder, name)))) return response.writeHead(404).end();
	response.setHeader('Content-Type', types[ending] ?? 'application/octet-stream');
	if (ending === '.gz') response.setHeader('Content-Encoding', 'gzip'); // as many do
	response.end(newer.get(name) ?? read(name));
});

function putNewerGame() {
	const page = String(read('index.html')).replace('<html', '<html id="newer"');
	newer.set('/index.html', page.replace(/[0-9a-f]{16}\.part/g, part => {
		const content = Buffer.concat([read('files/' + part), Buffer.from(' ')]);
		const name = crypto.createHash('sha256').update(content).digest('hex').slice(0, 16) + '.part';
		newer.set('/files/' + name, content);
		return name;
	}));
	partTime = 0;
}

// ---- The browser, asked over a pipe

class Browser {
	constructor(settings = {}) {
		this.profile = fs.mkdtempSync(path.join(os.tmpdir(), 'page-'));
		fs.mkdirSync(this.profile + '/Default');
		fs.writeFileSync(this.profile + '/Default/Preferences', JSON.stringify(settings));
		this.process = spawn('chromium', ['--headless=new', '--remote-debugging-pipe', `--user-data-dir=${this.profile}`,
			...(process.getuid() === 0 ? ['--no-sandbox'] : []), '--use-angle=swiftshader', '--enable-unsafe-swiftshader',
			'--disable-quic', '--no-first-run', '--disable-background-networking', '--disable-component-update',
			'--disable-sync', '--disable-dev-shm-usage', '--autoplay-policy=no-user-gesture-required', 'about:blank'],
			{ stdio: ['ignore', 'ignore', process.env.BROWSER_LOG ? 'inherit' : 'ignore', 'pipe', 'pipe'] });
		this.waiting = new Map();
		this.problems = [];
		this.resting = []; // fingers that lie on the glass meanwhile
		let text = '', number = 0;
		this.process.stdio[4].setEncoding('utf8').on('data', data => {
			const messages = (text += data).split('\0');
			text = messages.pop();
			messages.forEach(message => this.hear(JSON.parse(message)));
		});
		this.ask = (method, params = {}) => new Promise((done, failed) => {
			this.waiting.set(++number, { done, failed });
			this.process.stdio[3].write(JSON.stringify({ id: number, method, params, sessionId: this.session }) + '\0');
		});
	}

	hear({ id, result, error, method, params }) {
		if (id) {
			const { done, failed } = this.waiting.get(id);
			this.waiting.delete(id);
			return error ? failed(new Error(error.message)) : done(result);
		}
		if (method === 'Runtime.exceptionThrown') this.problems.push(params.exceptionDetails.exception?.description);
		if (method === 'Runtime.consoleAPICalled') {
			const line = params.args.map(arg => arg.value ?? arg.description).join(' ');
			if (process.env.BROWSER_LOG) console.log('  ' + line);
			if (/^(problem|error|Uncaught|Aborted)/.test(line)) this.problems.push(line);
		}
	}

	async open(address) { // in a page of its own
		this.session = undefined;
		const { targetId } = await this.ask('Target.createTarget', { url: 'about:blank' });
		this.session = (await this.ask('Target.attachToTarget', { targetId, flatten: true })).sessionId;
		for (const domain of ['Page', 'Runtime', 'Network']) await this.ask(domain + '.enable');
		await this.ask('Emulation.setDeviceMetricsOverride', { width, height, deviceScaleFactor: 1, mobile: true });
		await this.ask('Emulation.setTouchEmulationEnabled', { enabled: true, maxTouchPoints: 5 });
		await this.ask('Page.navigate', { url: address });
	}

	async run(expression) { // none while the page is being loaded anew, too
		const { result, exceptionDetails } = await this.ask('Runtime.evaluate',
			{ expression, awaitPromise: true, returnByValue: true }).catch(() => ({}));
		return exceptionDetails ? undefined : result?.value;
	}

	async until(what, expression, seconds = 120) {
		for (const end = Date.now() + seconds * 1000; Date.now() < end; await sleep(100)) {
			if (await this.run(expression)) return;
		}
		await this.picture('failed');
		fail(`waited in vain: ${what}\n${this.problems.join('\n')}`);
	}

	async reload() {
		await this.ask('Page.reload');
		await sleep(500);
	}

	async picture(name) {
		if (!pictures) return;
		const { data } = await this.ask('Page.captureScreenshot', { format: 'png' });
		fs.writeFileSync(path.join(pictures, name + '.png'), Buffer.from(data, 'base64'));
	}

	async end() {
		const isOver = new Promise(done => this.process.on('exit', done));
		this.ask('Browser.close').catch(() => {});
		await isOver;
		fs.rmSync(this.profile, { recursive: true, force: true });
	}

	// ---- The finger

	async find(object) { // none when it can't be touched now
		const where = await this.run(`isShown && Module.ccall('WhereIs', 'string', ['string'], ['${object}'])`);
		const [, x, y, place] = where?.match?.(/^(\S+) (\S+) (.*)$/) ?? [];
		return place && { x: x * width, y: y * height, place };
	}
	touch(type, point) {
		const finger = point ? [{ x: point.x, y: point.y, id: 1 }] : [];
		const touchPoints = type === 'touchEnd' ? [] : [...this.resting, ...finger];
		return this.ask('Input.dispatchTouchEvent', { type, touchPoints });
	}

	async tap(point) {
		await this.touch('touchStart', point);
		await sleep(60);
		await this.touch('touchEnd');
	}
	async tapUntil(object, next) {
		for (const end = Date.now() + 120000; Date.now() < end; await sleep(1000)) {
			const found = await this.find(next);
			if (found) return found;
			const point = await this.find(object);
			if (point) await this.tap(point);
		}
		await this.picture('failed');
		fail(`tapped ${object} and waited in vain for ${next}`);
	}
	// A busy machine shows few pictures a second, so they are counted.
	async rest(object) {
		const pictures = `new Promise(done => {
			let left = 30;
			(function next() { left-- ? requestAnimationFrame(next) : done(); })();
		})`;
		let before;
		for (const end = Date.now() + 120000; Date.now() < end; await this.run(pictures)) {
			const found = await this.find(object);
			if (found && found.place === before) return before;
			before = found?.place;
		}
		fail(`${object} is gone, or never rests`);
	}
	async drag({ x, y }, byX, byY) {
		await this.touch('touchStart', { x, y });
		for (let i = 1; i <= 20; i++) {
			await this.touch('touchMove', { x: x + byX * i / 20, y: y + byY * i / 20 });
			await sleep(30);
		}
		await this.touch('touchEnd');
	}
}

// ---- The test

const toy = 'ps1Ball';

async function enterPlayroom(browser) {
	await browser.tapUntil('PlayButton', 'Land/Playroom');
	const { place } = await browser.tapUntil('Land/Playroom', toy);
	await sleep(3000); // the loading picture goes
	return place;
}

async function findAgain(browser, left) {
	const found = await enterPlayroom(browser);
	if (found !== left) fail(`left: ${left}\nfound: ${found}`);
}

async function move(browser, byX, byY) {
	await browser.drag(await browser.find(toy), byX, byY);
	return browser.rest(toy);
}

// With site data blocked the game plays and forgets; without 3D graphics it says so.
async function playInStrictBrowser(address) {
	const browser = new Browser({ profile: { default_content_setting_values: { cookies: 2 } } });
	await browser.open(address);
	const text = id => `document.getElementById('${id}').textContent`;
	await browser.until('the first picture where nothing may be kept', `isShown && ${text('sign')}`);
	await browser.picture('strict');
	if (browser.problems.length) fail(browser.problems.join('\n'));
	await browser.ask('Page.addScriptToEvaluateOnNewDocument',
		{ source: 'HTMLCanvasElement.prototype.getContext = () => null' });
	await browser.reload();
	await browser.until('the message that there are no 3D graphics', `${text('message')}.includes('3D')`);
	await browser.end();
	console.log('It plays where nothing may be kept, and says when it can\'t draw');
}

const allKept = `(async () => {
	const cache = await caches.open('game'), kept = (await cache.keys()).map(({ url }) => url.split('/').pop());
	return files.parts.every(part => kept.includes(part)) && (await cache.match('./')).text();
})()`;

// On the first start the places aren't here yet. One that can't be fetched is no empty room, and one that the child is in
// is here as a whole.
async function loseNetwork(address) {
	const browser = new Browser(), cafe = 'Land/Cafe';
	partTime = 1000;
	for (const file of fs.readdirSync(path.join(folder, 'files'))) notLostYet.add('/files/' + file);
	await browser.open(address);
	await browser.until('the first picture, though each file had to be asked for twice', 'isShown');
	notLostYet.clear();
	console.log('The game starts when each file has to be asked for twice');
	const point = await browser.tapUntil('PlayButton', cafe);
	partTime = Infinity;
	await browser.tap(point);
	await sleep(1000);
	if (await browser.find(cafe)) fail('the way to the café doesn\'t begin');
	await browser.until('the map, as the café can\'t be fetched',
		`Module.ccall('WhereIs', 'string', ['string'], ['${cafe}'])`, 60);
	console.log('When the network falls silent, a place that isn\'t here yet leads back to the map');

	partTime = 1000;
	const people = await browser.tapUntil(cafe, 'PeopleButton');
	await browser.until('the whole café', '!soon.size');
	if (await browser.run(allKept)) fail('everything was here before the network went');
	partTime = Infinity;
	await sleep(3000);
	await browser.drag({ x: 900, y: 60 }, -800, 0);
	await browser.tap(people);
	await sleep(5000);
	await browser.picture('silent');
	const missing = await browser.run(`[...asked.keys()].join(' ')`);
	if (/\b\d+\b/.test(missing)) fail(`parts of the café are missing: ${missing}`);
	console.log('The place where the child is, and all people, are here by then');

	partTime = 0;
	await browser.until('all other places, as the network is back', allKept, 300);
	console.log('All other places come when the network is back');
	await browser.end();
	partTime = 100;
}

async function play() {
	await new Promise(done => server.listen(0, '127.0.0.1', done));
	const address = `http://127.0.0.1:${server.address().port}/`, browser = new Browser();
	await loseNetwork(address);
	await browser.open(address);
	await browser.until('the first picture', 'isShown');
	const { time, size } = await browser.run(`(() => {
		const time = performance.getEntriesByName('first picture')[0].startTime;
		const files = performance.getEntriesByType('resource').filter(file => file.responseEnd < time);
		return { time, size: files.reduce((sum, file) => sum + file.encodedBodySize, 0) / 1e6 };
	})()`);
	console.log(`First picture after ${(time / 1000).toFixed(1)} s and ${size.toFixed(1)} MB`);
	if (!(size > 1 && size < 15)) fail('It should be less than 15 MB');
	await browser.picture('title');

	putNewerGame();
	await browser.until('the newer game, as the old one is gone', `isShown && document.getElementById('newer') !== null`);
	console.log('A newer game takes over when the old one is no longer to be had');

	const before = await enterPlayroom(browser);
	const notch = 60;
	await browser.ask('Emulation.setSafeAreaInsetsOverride', { insets: { left: notch, right: notch } });
	await sleep(500);
	if (!((await browser.find('GameplayUI/HomeButton'))?.x > notch)) fail('a button lies under the notch');
	await browser.picture('playroom');
	const moved = await move(browser, 250, 0);
	if (moved === before) fail(`the finger didn't move ${toy}`);

	browser.resting = [{ x: width / 2, y: 3, id: 0 }];
	await browser.touch('touchStart');
	await sleep(500);
	const left = await move(browser, -100, 0);
	if (left === moved) fail(`with a thumb on the glass the finger didn't move ${toy}`);
	browser.resting = [];
	console.log('A thumb on the glass disturbs nobody');

	const save = (files, text) => `for (const file of '${files}') Module.FS.writeFile('/saves/test-' + file, '${text}');`;
	const closed = await browser.run(`(() => {
		${save('12', 'old')}
		const { IDBFS } = Module, { reconcile } = IDBFS;
		IDBFS.reconcile = (from, { db }) => { // and nobody calls back
			IDBFS.reconcile = reconcile;
			db.close();
		};
		putAway();
		return Date.now();
	})()`);
	await browser.until('the saves in the database, after the browser has closed it', `lastKept > ${closed}`, 30);
	console.log('Saves reach the database again after the browser has closed it');

	await browser.until('a rest', '!keepingSince');
	const begun = await browser.run(`(() => {
		${save('1', 'new')}
		keepSaves();
		${save('12', 'new')}
		hasSaves = false; // that was the last time
		return lastKept;
	})()`);
	await browser.until('the saves in the database', `lastKept > ${begun}`, 30);

	newer.set('/index.html', newer.get('/index.html').replace('"newer"', '"newest"'));
	await browser.ask('Page.addScriptToEvaluateOnNewDocument', { source: `{ // from now on each start has to ask twice
		const { open } = IDBFactory.prototype;
		IDBFactory.prototype.open = function (name, version) {
			if (name !== '/saves') return open.call(this, name, version);
			IDBFactory.prototype.open = open;
			throw new Error('not now');
		};
	}` });
	await browser.reload();
	await findAgain(browser, left);
	const [one, two] = await browser.run(`[1, 2].map(file => Module.FS.readFile('/saves/test-' + file, { encoding: 'utf8' }))`);
	if (one !== two) fail(`of a save, a part was kept: ${one}, ${two}`);
	console.log('After a reload a moved toy is where it was left, and a save is there as a whole');

	const slow = await browser.run(`(() => {
		${save('1', 'slow')}
		const { IDBFS } = Module, { getRemoteSet } = IDBFS;
		IDBFS.getRemoteSet = (place, done) => getRemoteSet(place, (...answer) => setTimeout(done, 16000, ...answer));
		return Date.now();
	})()`);
	await browser.until('the saves in a slow database', `lastKept > ${slow}`, 60);
	console.log('Saves reach a database that takes longer than the page waits for an answer');

	await browser.run(`Module.canvas.getContext('webgl2').getExtension('WEBGL_lose_context').loseContext()`);
	await sleep(500);
	await findAgain(browser, left);
	console.log('So it is after the browser took the pictures away, as it does when memory is short');

	const first = browser.session;
	await browser.open(address);
	await findAgain(browser, left);
	const leftBySecond = await move(browser, 0, -150);
	browser.session = first;
	await browser.ask('Page.bringToFront');
	await sleep(500);
	await findAgain(browser, leftBySecond);
	console.log('Of two pages the one in front has all that was done in the other');

	await browser.until('all of the newer game is kept', `${allKept}.then(page => page && page.includes('<html id="newest"'))`, 300);
	await playInStrictBrowser(address);

	server.close();
	server.closeAllConnections();
	await browser.reload();
	await findAgain(browser, leftBySecond);
	if (!await browser.run(`document.getElementById('newest') !== null`)) fail('an old game started');
	console.log('It starts without a network, and is the newest');

	if (browser.problems.length) fail(browser.problems.join('\n'));
	await browser.end();
}

play().then(() => process.exit(0), error => {
	console.error(error.message);
	process.exit(1);
});
