// Lays out the folder that a web server hands out:
//
//	node pack.js GAME PICTURES FOLDER    # the compiled game without ending, the file of drawn pictures, the new folder
//
// What is in its files/ is named by the content. browser/page.js tells what the page makes of it.

'use strict';
const fs = require('fs'), path = require('path'), zlib = require('zlib'), crypto = require('crypto');

const [game, picturesFile, folder] = process.argv.slice(2);
const data = path.join(__dirname, '../data');
const mostInPart = 512 * 1024;

const pack = content => zlib.gzipSync(content, { level: 9 });

function add(content, ending) {
	const name = crypto.createHash('sha256').update(content).digest('hex').slice(0, 16) + '.' + ending;
	fs.writeFileSync(path.join(folder, 'files', name), content);
	return name;
}

// ---- The file of pictures (engine/picture_file.h), with neighbours side by side: a place needs only some parts of it

// The game reads the pixels of these itself, and can't wait for them as for those that it shows: they come first.
const readByGame = ['Interface/palette-colours', 'Interface/palette-skin', 'School/chalk-drawings',
	'Street/wall-paint-size', 'Street/wall-stamp'];
const isRead = line => readByGame.some(name => line.startsWith(`Sprites/${name} `));

// Then those that a child sees first: the title's, the loading picture's and the map's.
const textOf = names => names.map(name => fs.readFileSync(path.join(data, name), 'utf8')).join('');
const ofMap = fs.readdirSync(path.join(data, 'Prefabs/Interface/Map')).map(name => 'Prefabs/Interface/Map/' + name);
const seenFirst = [
	textOf(['Scenes/Menu.json', 'Prefabs/Interface/ShadeOnGrass.json']),
	textOf(['Prefabs/Systems/Transitions.json']),
	textOf(['Scenes/Map.json', ...ofMap]),
];

function rank(line) {
	const seen = seenFirst.findIndex(text => text.includes(`"${line.split(' ', 1)}"`));
	return isRead(line) ? 0 : 1 + (seen < 0 ? seenFirst.length : seen);
}

function sortPictures(content) {
	const end = content.indexOf('\n\n'), pixels = content.subarray(end + 2);
	const pieces = [], places = new Map(); // where a piece begins: before and now
	let size = 0;
	const ends = []; // by rank
	const lines = content.toString('utf8', 0, end).split('\n').sort((a, b) => rank(a) - rank(b)).map(line => {
		const [picture, ...rest] = line.split('  ');
		const folder = ['', '', 'Loading', 'Map'][rank(line)] ?? line.split('/')[1];
		const sorted = rest.map(piece => {
			const numbers = piece.split(' '), [begin, bytes] = numbers.slice(4).map(Number);
			if (!places.has(begin)) {
				places.set(begin, size);
				pieces.push({ name: '/pictures.dat', folder, content: pixels.subarray(begin, begin + bytes) });
				size += bytes;
			}
			numbers[4] = places.get(begin);
			return numbers.join(' '); // the last one's are followed by the picture's cover
		});
		ends[rank(line)] = size;
		return [picture, ...sorted].join('  ');
	});
	const index = Buffer.from(lines.join('\n') + '\n\n');
	pieces.unshift({ name: '/pictures.dat', folder: '', content: index });
	const [always, title, , map] = ends.map(end => index.length + end);
	return { always, title, map, pieces };
}

// ---- What the game can start without comes later: first the sounds, last the letters of the East

const filesBelow = below => fs.readdirSync(below, { recursive: true }).sort().map(name => path.join(below, name));
const inGame = file => '/data/' + path.relative(data, file);

const pictures = sortPictures(fs.readFileSync(picturesFile));
const whole = (file, name = inGame(file)) => ({ name, folder: path.dirname(file), content: fs.readFileSync(file) });
const small = [], sounds = [], music = [];
for (const file of filesBelow(data)) {
	if (/\.(json|txt)$/.test(file)) small.push(whole(file));
	if (file.endsWith('.ogg')) (file.includes('/Sfx/') ? sounds : music).push(whole(file));
}
const large = [...sounds, ...pictures.pieces, ...music];

const fonts = filesBelow('/usr/share/fonts');
for (const name of ['DejaVuSans-Bold.ttf', 'MTLmr3m.ttf', 'wqy-microhei.ttc']) {
	const file = fonts.find(font => path.basename(font) === name);
	(name.startsWith('DejaVu') ? small : large).push(whole(file, file));
}

// ---- The folder

fs.rmSync(folder, { recursive: true, force: true });
fs.mkdirSync(path.join(folder, 'files'), { recursive: true });

// A part ends between two pictures, and with each folder. So one that is drawn anew changes its own part, or a few of its
// folder, and all others are kept.
const later = {}, parts = [], starts = [];
let end = 0, open = [], size = 0;

function closePart() {
	const content = Buffer.concat(open.map(piece => piece.content));
	for (let at = 0; at < size; at += mostInPart) {
		starts.push(end - size + at);
		parts.push(add(content.subarray(at, at + mostInPart), 'part'));
	}
	open = [], size = 0;
}

for (const piece of large) {
	const bytes = piece.content.length;
	const most = piece.name.includes('/Sfx/') ? mostInPart / 4 : mostInPart; // one sound is wanted at once, and alone
	if (size + bytes > most || piece.folder !== open[0]?.folder) closePart();
	(later[piece.name] ??= [end, 0])[1] += bytes;
	open.push(piece), size += bytes, end += bytes;
}
closePart();

const list = small.map(({ name, content }) => `${content.length} ${name}`).join('\n') + '\n\n';
const files = {
	code: add(fs.readFileSync(game + '.js'), 'js'),
	program: add(pack(fs.readFileSync(game + '.wasm')), 'packed'),
	start: add(pack(Buffer.concat([Buffer.from(list), ...small.map(({ content }) => content)])), 'packed'),
	pictures: '/pictures.dat', always: pictures.always, title: pictures.title, map: pictures.map, later, parts, starts,
};

const own = name => fs.readFileSync(path.join(__dirname, name), 'utf8');
const balloon = path.join(data, 'Sprites/Interface/balloon.svg');
const page = own('index.html').replace('BALLOON', 'data:image/svg+xml;base64,' + fs.readFileSync(balloon, 'base64'))
	.replace('FILES', () => JSON.stringify(files)).replace('PAGE', () => own('page.js'));
fs.writeFileSync(path.join(folder, 'index.html'), page);
fs.copyFileSync(path.join(__dirname, 'service-worker.js'), path.join(folder, 'service-worker.js'));
fs.copyFileSync(balloon, path.join(folder, 'icon.svg'));
fs.writeFileSync(path.join(folder, 'manifest.json'), JSON.stringify({
	name: 'Fablion', start_url: './', display: 'fullscreen', orientation: 'landscape',
	background_color: '#e2c4f3', theme_color: '#e2c4f3', icons: [{ src: 'icon.png', sizes: '512x512', type: 'image/png' }],
}, null, '\t'));
