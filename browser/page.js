// The page around the game: brings its files, keeps what the child has left, and starts it.
//
// ./page writes "files" before this:
//	code, program  the compiled game
//	start          all small files, packed: a line "size name" for each, an empty line, and their contents
//	later          the larger ones, one after the other: { name: [begin, size] }
//	parts          those, cut into parts; starts: where each part begins
//	always         so many bytes of the file of pictures are there before the game starts, and as long as it plays
//	title, map     so many are needed for the first picture, and for the map
// Each name is made of the content, so what is kept never grows old.

'use strict';

const [cover, balloon, edges] = ['cover', 'balloon', 'edges'].map(id => document.getElementById(id));

function stopWith(message, look = '') {
	document.getElementById('message').textContent = message;
	cover.className = look;
	cover.onclick = () => location.reload();
}

// ---- Where things are kept: nowhere, when the browser is told to keep nothing. The game plays all the same.

const storage = (() => {
	try {
		return localStorage;
	} catch {
		return null;
	}
})();
const store = (async () => caches.open('game'))().catch(() => null); // none where the address isn't a safe one, either

function remember(key, text) {
	try {
		storage?.setItem(key, text);
		return true;
	} catch (error) {
		console.warn(`no room for ${key}: ${error}`);
	}
}

// ---- Files

// Half a file or a hotel's sign-in page must not be kept in its place.
async function isWhole(bytes, name) {
	const hash = new Uint8Array(await crypto.subtle.digest('SHA-256', bytes));
	return name.startsWith([...hash.subarray(0, 8)].map(byte => byte.toString(16).padStart(2, '0')).join(''));
}

// A network may take a question and never answer, or fall silent in the middle: then it's as good as none. A browser lets
// some questions wait for others, so whatever comes is a sign of life.
const longestSilence = 10; // seconds
let silence = 0, waiting = 0;
let network = new AbortController();

setInterval(() => {
	if (!waiting || ++silence < longestSilence) return;
	network.abort();
	network = new AbortController();
	silence = 0;
}, 1000);

async function askNetwork(address, settings) {
	const listen = new TransformStream({ transform(bytes, out) {
		silence = 0;
		out.enqueue(bytes);
	} });
	if (!waiting++) silence = 0;
	try {
		const answer = await fetch(address, { ...settings, signal: network.signal });
		return new Response(await new Response(answer.body.pipeThrough(listen)).arrayBuffer(), answer);
	} finally {
		waiting--;
	}
}

const onTheWay = new Map(); // by name: nothing comes twice at once
let pause = 10; // seconds until the network is asked again for what nobody waits for: more as long as nothing comes

async function bring(name) {
	const kept = await (await store)?.match('files/' + name);
	if (kept) return kept;
	if (!onTheWay.has(name)) onTheWay.set(name, download(name).finally(() => onTheWay.delete(name)));
	return (await onTheWay.get(name))();
}

async function download(name) {
	const address = 'files/' + name, cache = await store;
	const answer = await askNetwork(address), bytes = await answer.arrayBuffer();
	if (!answer.ok || (cache && !await isWhole(bytes, name))) {
		await becomeNewer(name);
		throw new Error('not what it should be: ' + address);
	}
	pause = 10;
	const toAnswer = name.endsWith('.packed') ? await unpack(bytes) : () => new Response(bytes);
	await cache?.put(address, toAnswer()).catch(() => {}); // there may be no room
	return toAnswer;
}

// Kept unpacked, it starts faster. One of the two is the program, which must say so.
async function unpack(bytes) {
	const stream = new Response(bytes).body.pipeThrough(new DecompressionStream('gzip'));
	const content = await new Response(stream).arrayBuffer();
	return () => new Response(content, { headers: { 'Content-Type': 'application/wasm' } });
}

const fileNames = /\b[0-9a-f]{16}\.\w+/g;

async function askNewestPage() { // none when it isn't the game that answers
	const page = await (await askNetwork('./?newest', { cache: 'no-store' })).text();
	return page.match(fileNames) && page;
}

const keepPage = (cache, page) => cache.put('./', new Response(page, { headers: { 'Content-Type': 'text/html' } }));

// A newer game has come to the server, and this one's files are gone: the child goes on in that one.
async function becomeNewer(missing) {
	const cache = await store, newest = await askNewestPage();
	if (!newest || newest.includes(missing)) return;
	if (cache) await keepPage(cache, newest);
	if (isShown && isMine()) putAway();
	location.reload();
	await new Promise(() => {});
}

const bringPart = async number => new Uint8Array(await (await bring(files.parts[number])).arrayBuffer());

function* partsOf(begin, end) {
	for (let i = files.starts.findLastIndex(start => start <= begin); files.starts[i] < end; i++) yield i;
}

// Copies what a part has of the bytes from "begin" on.
function copy(part, number, begin, bytes) {
	const start = files.starts[number] - begin;
	bytes.set(part.subarray(Math.max(-start, 0), Math.max(bytes.length - start, 0)), Math.max(start, 0));
}

async function takeFile(name) {
	if (!files.later[name]) return;
	const [begin, size] = files.later[name], bytes = new Uint8Array(size);
	for (const number of partsOf(begin, begin + size)) copy(await bringPart(number), number, begin, bytes);
	Module.FS.writeFile(name, bytes);
	delete files.later[name];
}

const pictures = new Map(); // the parts of the pictures that were needed lately
const mostPictures = 64;
const picturesStart = files.later[files.pictures][0];
const firstPictures = [...partsOf(picturesStart, picturesStart + files.title)];
const alwaysNeeded = new Set(partsOf(picturesStart, picturesStart + files.always));

async function takePictures(number) {
	pictures.set(number, await bringPart(number));
	if (pictures.size > mostPictures) pictures.delete([...pictures.keys()].find(kept => !alwaysNeeded.has(kept)));
}

const sleep = ms => new Promise(done => setTimeout(done, ms));
const asked = new Map(); // what is on its way: a promise; false: it failed twice, and is asked for again in a while
const soon = new Set(partsOf(picturesStart, picturesStart + files.map)); // parts that this place will need, and the map
let isComplete = true;   // all is here that the game has asked for
let hasFailed = false;   // some of it can't be had now
let isShown = false;

// On a slow line all that comes at once comes late. So there is an order: what is drawn (letters, too), sounds, music,
// and last what nobody waits for yet.
const orderOf = what => !String(what).endsWith('.ogg') ? 0 : what.includes('/Sfx/') ? 1 : 2;

async function letPass(order = Infinity) {
	const first = () => [...asked].find(([what, isOver]) => isOver && orderOf(what) < order);
	while (first()) await first()[1];
}

const nextPicture = () => new Promise(done => requestAnimationFrame(() => setTimeout(done)));
const takeTwice = take => take().catch(() => sleep(2000).then(take));

async function takeInTurn(what, take) {
	const order = orderOf(what);
	if (order) await nextPicture().then(() => letPass(order)); // a place asks for its music before it's drawn
	try {
		await takeTwice(() => take(what));
		asked.delete(what);
	} catch (error) {
		console.warn(String(error));
		asked.set(what, false);
		setTimeout(() => asked.delete(what), 5000);
	}
}

function ask(what, take) {
	if (!asked.has(what)) asked.set(what, takeInTurn(what, take));
	isComplete = false;
	hasFailed ||= !asked.get(what);
}

// What browser/main.cpp calls.
const page = {
	isHere(name, begin, bytes) {
		if (!files.later[name]) return true;
		const [start, size] = files.later[name];
		if (bytes >= size) {
			if (isShown) ask(name, takeFile); // pictures come first
			return false;
		}
		const missing = [...partsOf(start + begin, start + begin + bytes)].filter(number => !pictures.has(number));
		for (const number of missing) ask(number, takePictures);
		return !missing.length;
	},
	// What this place shows when one scrolls, say: it comes before all that other places need.
	willNeed(name, begin, bytes) {
		const start = files.later[name][0] + begin;
		for (const number of partsOf(start, start + bytes)) soon.add(number);
	},
	isComplete() { // since it was last asked
		const answer = isComplete;
		page.hasFailed = hasFailed;
		isComplete = true;
		hasFailed = false;
		return answer;
	},
	show() {
		if (isShown) return;
		isShown = true;
		performance.mark('first picture');
		cover.className = 'gone';
		keepBringing();
	},
};

// A network that is gone for a while must not end it. Each question leaves an error in the console, so they become rare.
async function keepBringing() {
	const networkIsBack = () => new Promise(done => addEventListener('online', done, { once: true }));
	const isOver = () => bringRest().then(() => true, error => console.warn(String(error)));
	while (!await isOver()) {
		await Promise.race([sleep(pause * 1000), networkIsBack()]);
		pause = Math.min(2 * pause, 300);
	}
}

async function bringSoon() {
	for (const number of soon) {
		await letPass();
		await bring(files.parts[number]);
		soon.delete(number);
	}
	await letPass();
}

// While the child plays: the sounds, and what all other places need. A newer game counts from the next start on, once
// all of it is here.
async function bringRest() {
	for (const name of Object.keys(files.later).filter(name => name.includes('/Sfx/'))) {
		await bringSoon();
		await takeFile(name);
	}
	const cache = await store;
	if (!cache || navigator.connection?.saveData) return;
	navigator.serviceWorker.register('service-worker.js').catch(error => console.warn(String(error)));
	navigator.storage?.persist?.();

	const newest = await askNewestPage();
	if (!newest) throw new Error('another one answers in the place of the game');
	if (!await cache.match('./')) await keepPage(cache, newest);
	for (const name of newest.match(fileNames)) {
		await bringSoon();
		await bring(name);
	}
	for (const name of ['icon.svg', 'icon.png', 'manifest.json']) await cache.put(name, await askNetwork(name));
	await keepPage(cache, newest);

	const used = newest + document.documentElement.innerHTML;
	for (const { url } of await cache.keys())
		if (url.includes('/files/') && !used.includes(url.split('/').pop())) await cache.delete(url);
}

// ---- What the child has left
// The browser's database takes its time, and a page may end at once. So what was written since the last time that all
// had arrived there is also put into localStorage, and taken from there at the next start.

const Saves = '/saves', Latest = 'latest:';
let hasSaves = false; // else nothing is kept: it would take the place of all that is there
let lastKept = 0, latestKept = 0; // when: in the database, and in localStorage
let keepingSince = 0;

const latest = () => Object.keys(storage ?? {}).filter(key => key.startsWith(Latest));
const forgetLatest = () => latest().forEach(key => storage.removeItem(key));

function* savedFiles(folder = Saves) {
	for (const name of Module.FS.readdir(folder)) {
		if (name === '.' || name === '..') continue;
		const path = folder + '/' + name, { mode, mtime } = Module.FS.stat(path);
		if (Module.FS.isDir(mode)) yield* savedFiles(path);
		else yield { path, time: mtime.getTime() };
	}
}

// A tablet closes the database of a page in the background, also in the middle of this, and then nobody calls back.
function keepSaves() {
	const begin = Date.now(), before = latestKept, longest = 10000;
	if (!hasSaves || begin < keepingSince + longest || !isMine()) return;
	keepingSince = begin;
	const { IDBFS } = Module, place = { mountpoint: Saves };
	const finish = error => {
		keepingSince = 0;
		if (error) {
			console.warn('not kept: ' + error);
			return keepLatest();
		}
		lastKept = begin;
		if (latestKept === before) forgetLatest();
	};
	IDBFS.dbs = {}; // so it's opened anew, and stays open for one that is slow
	// FS.syncfs would look at our files first, and then wait for the database: of a save meanwhile it would keep a part.
	IDBFS.getRemoteSet(place, (error, kept) => {
		if (error) return finish(error);
		IDBFS.getLocalSet(place, (_, ours) => IDBFS.reconcile(ours, kept, finish));
		kept.db.close(); // as soon as that is over
	});
}

function keepLatest() {
	if (!hasSaves) return;
	const since = Math.max(lastKept, latestKept);
	latestKept = Date.now();
	for (const { path, time } of savedFiles()) {
		if (time < since) continue;
		const bytes = Module.FS.readFile(path);
		let text = '';
		for (let i = 0; i < bytes.length; i += 8192) text += String.fromCharCode(...bytes.subarray(i, i + 8192));
		if (remember(Latest + path, text)) continue;
		// The files belong together: a hat would be worn and lie about. The database will have them all in a moment.
		latestKept = 0;
		return forgetLatest();
	}
}

function takeLatest() {
	for (const key of latest()) {
		const path = key.slice(Latest.length), text = storage.getItem(key);
		Module.FS.mkdirTree(path.slice(0, path.lastIndexOf('/')));
		Module.FS.writeFile(path, Uint8Array.from(text, letter => letter.charCodeAt(0)));
	}
}

// Two pages would overwrite each other's saves: the latest has them, and any other begins anew when it's touched.
const me = Math.random().toFixed(12); // always as long, so that it has room in a full storage, too
const isMine = () => (storage?.player ?? me) === me;

function putAway() {
	Module._PutAway();
	keepLatest();
	keepSaves();
}

// Buttons keep clear of a notch and round corners, wherever the browser says they are.
function tellInsets() {
	const { left, bottom, right, top } = edges.getBoundingClientRect();
	Module._SetInsets(left / innerWidth, 1 - bottom / innerHeight, 1 - right / innerWidth, top / innerHeight);
}

function watchPage() {
	new ResizeObserver(tellInsets).observe(edges);
	document.addEventListener('visibilitychange', () => {
		if (document.hidden && isMine()) putAway();
		else if (!document.hidden && !isMine()) location.reload();
		else if (!document.hidden) Module._TakeUp();
	});
	window.addEventListener('storage', event => {
		if (event.key !== 'player' || isMine()) return;
		Module._PutAway();
		keepLatest();
		stopWith('▶', 'waiting');
	});
	// A tablet that is short of memory takes all pictures away: the game begins anew, with what the child has left.
	Module.canvas.addEventListener('webglcontextlost', () => {
		if (isMine()) putAway();
		location.reload();
	});
	// Some browsers leave the sound off until the first touch or click, and after a call until the next.
	for (const end of ['touchend', 'mouseup']) document.addEventListener(end, () => Module.SDL2?.audioContext?.resume());
	setInterval(keepSaves, 5000);
}

// ---- The start

async function bringSmall() {
	const bytes = new Uint8Array(await (await bring(files.start)).arrayBuffer()), newLine = 10;
	let at = bytes.findIndex((byte, i) => byte === newLine && bytes[i + 1] === newLine);
	const list = new TextDecoder().decode(bytes.subarray(0, at)).split('\n');
	at += 2;
	return list.map(line => {
		const [, size, name] = line.match(/(\d+) (.*)/);
		return { name, bytes: bytes.subarray(at, at += Number(size)) };
	});
}

const folders = new Map(); // by path: to walk there for each of a thousand files would take a while

function addFile(name, bytes) {
	const slash = name.lastIndexOf('/'), path = name.slice(0, slash) || '/';
	if (!folders.has(path)) {
		Module.FS.mkdirTree(path);
		folders.set(path, Module.FS.lookupPath(path).node);
	}
	const folder = folders.get(path), plainFile = 0o100666;
	const node = folder.node_ops.mknod(folder, name.slice(slash + 1), plainFile, 0);
	return Object.assign(node, { contents: bytes, usedBytes: bytes.length });
}

// The game reads of this file what it knows to be here.
function addPictures(name, [begin, size]) {
	const node = addFile(name, []);
	node.usedBytes = size;
	node.stream_ops = { ...node.stream_ops, read(stream, buffer, offset, length, position) {
		const bytes = buffer.subarray(offset, offset + Math.min(length, size - position));
		for (const number of partsOf(begin + position, begin + position + bytes.length))
			if (pictures.has(number)) copy(pictures.get(number), number, begin + position, bytes);
		return bytes.length;
	} };
}

function layOut(small) {
	const { FS } = Module;
	for (const { name, bytes } of small) addFile(name, bytes);
	for (const name in files.later)
		if (name === files.pictures) addPictures(name, files.later[name]);
		else addFile(name, []);
	FS.mkdir(Saves);
	FS.mount(Module.IDBFS, {}, Saves);
	Module.addRunDependency('saves');
	takeSaves();
}

function takeSaves(triesLeft = 2) {
	Module.FS.syncfs(true, error => {
		if (error && triesLeft) return setTimeout(takeSaves, 300, triesLeft - 1);
		hasSaves = !error;
		if (error) console.warn('no saves: ' + error);
		if (error) document.getElementById('sign').textContent = 'This browser keeps nothing, so the game forgets.';
		takeLatest();
		Module.removeRunDependency('saves');
	});
}

// Until it's there: the network may come back at any moment.
const insist = take => takeTwice(take).catch(async error => {
	console.warn(String(error));
	document.getElementById('message').textContent = 'The game could not be fetched yet. It keeps trying.';
	await sleep(5000);
	return insist(take);
});

async function start() {
	remember('player', me);
	const needed = [
		insist(bringSmall),
		WebAssembly.compileStreaming(insist(() => bring(files.program))),
		insist(() => bring(files.code)),
		...firstPictures.map(number => insist(() => takePictures(number))),
	];
	let come = 0;
	for (const one of needed) one.then(() => balloon.style.bottom = `${30 * ++come / needed.length}%`);
	const [small, program, code] = await Promise.all(needed);

	window.Module = {
		canvas: document.getElementById('canvas'),
		instantiateWasm(imports, done) {
			WebAssembly.instantiate(program, imports).then(instance => done(instance, program));
			return {};
		},
		preRun: () => layOut(small),
		onRuntimeInitialized: watchPage,
	};
	const script = document.createElement('script');
	script.src = URL.createObjectURL(await code.blob());
	document.body.append(script);
}

function fail() {
	if (isShown) return;
	const canDraw = document.createElement('canvas').getContext('webgl2');
	stopWith(canDraw ? 'The game could not be started. Touch here to try again.'
		: 'This browser shows no 3D graphics, and the game needs them.');
}

addEventListener('error', fail);
addEventListener('unhandledrejection', fail);
if (window.WebGL2RenderingContext && window.DecompressionStream) start();
else stopWith('This browser is too old for the game.');
