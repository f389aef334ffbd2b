// synth.cpp - the toy-box synthesiser: reads a short text recipe (or a score) and writes a WAV clip.
//
// tools/make_sound.sh builds and uses it. What else it can do:
//
//            synth balance music/map.txt lead uke bass     loudness of single instruments, to balance them
//            synth measure pop.wav map.wav ...             one line of figures for each clip
//
// A recipe is a list of lines. The first word is a voice (strike, tone, cry, noise, drops) or a setting
// (len, loop, loud, room, soft, warm, seed); the rest are key=value pairs. '#' starts a comment.
// Everything random is seeded from the recipe's name: the same text always gives the same clip.
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

constexpr double SR = 44100, PI = 3.14159265358979323846;
using Buf = std::vector<float>;

struct Rng {  // xorshift: u() in 0..1, b() in -1..1
    uint32_t s = 2463534242u;
    double u() {
        s ^= s << 13;
        s ^= s >> 17;
        s ^= s << 5;
        return s / 4294967296.0;
    }
    double b() { return 2 * u() - 1; }
};

// ------------------------------------------------------------------------------------------ text
double inScale(double f) {                               // the nearest C, D, E, G or A
    double st = 12 * std::log2(f / 440) + 9, best = 99;  // semitones above a C
    for (int oct = -5; oct < 6; oct++)
        for (int n : {0, 2, 4, 7, 9})
            if (std::abs(oct * 12 + n - st) < std::abs(best - st)) best = oct * 12 + n;
    return 440 * std::pow(2, (best - 9) / 12);
}
double pitch(const std::string& w) {  // "A4", "F#3" or a plain number of Hz
    static const int semis[] = {9, 11, 0, 2, 4, 5, 7};
    if (w.empty()) throw std::runtime_error("empty pitch");
    if (w[0] < 'A' || w[0] > 'G') return std::stod(w);
    int n = semis[w[0] - 'A'];
    size_t i = 1;
    if (i < w.size() && w[i] == '#') n++, i++;
    else if (i < w.size() && w[i] == 'b') n--, i++;
    return 440 * std::pow(2, (n - 9) / 12.0 + std::stoi(w.substr(i)) - 4);
}
std::vector<std::string> split(const std::string& s, char c) {
    std::vector<std::string> out;
    std::string w;
    std::istringstream in(s);
    while (std::getline(in, w, c)) out.push_back(w);
    return out;
}

struct Curve {  // "400>900@0.1>C5@0.25": start at 400, be at 900 after 0.1 s ...
    std::vector<std::array<double, 2>> pt;
    bool geometric = false;
    double at(double t) const {
        if (t <= pt[0][0]) return pt[0][1];
        for (size_t i = 1; i < pt.size(); i++)
            if (t < pt[i][0]) {
                double x = (t - pt[i - 1][0]) / (pt[i][0] - pt[i - 1][0]);
                if (geometric) return pt[i - 1][1] * std::pow(pt[i][1] / pt[i - 1][1], x);
                x = x * x * (3 - 2 * x);
                return pt[i - 1][1] + (pt[i][1] - pt[i - 1][1]) * x;
            }
        return pt.back()[1];
    }
    double end() const { return pt.back()[0]; }
};

struct Line {  // one line of a recipe
    std::string kind;
    std::vector<std::string> words;
    std::map<std::string, std::string> p;
    explicit Line(const std::string& text = "") {
        std::istringstream in(text.substr(0, text.find("# ")));  // '#' and a blank: F#3 is a note
        std::string w;
        in >> kind;
        while (in >> w) {
            words.push_back(w);
            if (auto e = w.find('='); e != std::string::npos) p[w.substr(0, e)] = w.substr(e + 1);
        }
    }
    bool has(const char* k) const { return p.count(k); }
    std::string str(const char* k, const char* d) const {
        auto i = p.find(k);
        return i == p.end() ? d : i->second;
    }
    double num(const char* k, double d) const {
        auto i = p.find(k);
        return i == p.end() ? d : pitch(i->second);
    }
    std::vector<double> list(const char* k, const char* d) const {
        std::vector<double> v;
        for (auto& w : split(str(k, d), ',')) v.push_back(pitch(w));
        return v;
    }
    Curve curve(const char* k, const char* d, bool geometric) const {
        Curve c;
        c.geometric = geometric;
        for (auto& w : split(str(k, d), '>')) {
            auto a = w.find('@');
            c.pt.push_back({a == std::string::npos ? 0 : std::stod(w.substr(a + 1)), pitch(w.substr(0, a))});
        }
        return c;
    }
};
std::vector<Line> readLines(const std::string& file) {
    std::ifstream in(file);
    if (!in) throw std::runtime_error("cannot read " + file);
    std::vector<Line> out;
    std::string s;
    while (std::getline(in, s))
        if (Line l(s); !l.kind.empty() && l.kind[0] != '#') {
            if (l.kind != "include") {
                out.push_back(l);
                continue;
            }
            auto more = readLines((std::filesystem::path(file).parent_path() / l.words.at(0)).string());
            out.insert(out.end(), more.begin(), more.end());
        }
    return out;
}

// --------------------------------------------------------------------------------------- filters
struct Svf {  // state variable filter; call step, read lp / bp / hp
    double a = 0, b = 0, lp = 0, bp = 0, hp = 0;
    void step(double x, double f, double q) {
        double g = std::tan(PI * std::min(f, 20000.0) / SR), k = 1 / q;
        hp = (x - (g + k) * a - b) / (1 + g * (g + k));
        double v = g * hp;
        bp = v + a;
        a = v + bp;
        v = g * bp;
        lp = v + b;
        b = v + lp;
        bp *= k;
    }
};
void passes(Buf& y, double lowpass, double highpass) {  // fixed 12 dB/octave cuts, 0 = none
    Svf l, h;
    for (auto& s : y) {
        if (lowpass > 0) {
            l.step(s, lowpass, 0.7);
            s = l.lp;
        }
        if (highpass > 0) {
            h.step(s, highpass, 0.7);
            s = h.hp;
        }
    }
}
struct Drift {  // slow wandering value in about -1..1, 'rate' turns a second
    double from = 0, to = 0, x = 1;
    double next(Rng& r, double rate) {
        if ((x += rate / SR) >= 1) {
            x -= std::floor(x);
            from = to;
            to = r.b();
        }
        return from + (to - from) * x * x * (3 - 2 * x);
    }
};

// ----------------------------------------------------------------------------------------- voices
// What a repeat or a score adds to a line: pitch, pitch factor, held length, strength.
struct Note {
    double f = 0, mul = 1, len = 0, vel = 1;
};

struct Env {  // env=attack,hold,release in seconds, or amp=curve
    double a, h, r;
    Curve c;
    bool curve;
    Env(const Line& l, const Note& n, const char* def) : c(l.curve("amp", "1", false)), curve(l.has("amp")) {
        auto e = l.list("env", def);
        a = e[0];
        h = e[1];
        r = e[2];
        if (n.len > 0) h = std::max(0.0, n.len - a);
    }
    double length() const { return curve ? c.end() : a + h + r; }
    double at(double t) const {
        if (curve) return c.at(t);
        if (t < a) return 0.5 - 0.5 * std::cos(PI * t / a);
        if (t < a + h) return 1;
        double x = (t - a - h) / r;
        return x >= 1 ? 0 : std::exp(-5 * x) * (1 - x * x * x);
    }
};

// The materials of the toy box: each mode is {ratio to the pitch, strength, seconds to fade by 60 dB at 440 Hz}.
struct Mode {
    double ratio, amp, ring;
};
// clang-format off
const std::map<std::string, std::vector<Mode>> materials = {
    {"wood",    {{1,1,.17}, {2.42,.7,.11}, {3.9,.5,.08}, {5.6,.36,.06}, {7.4,.22,.04}, {9.7,.1,.03}}},
    {"box",     {{1,.85,.22}, {1.47,.8,.17}, {2.09,.7,.14}, {2.86,.55,.11}, {3.7,.42,.08}, {5.1,.3,.06}, {7.3,.16,.04}}},
    {"marimba", {{1,1,.95}, {2.0,.05,.3}, {3.98,.36,.24}, {9.4,.16,.08}}},
    {"kalimba", {{1,1,1.1}, {2.0,.16,.6}, {3.0,.06,.3}, {5.6,.24,.13}, {9.8,.09,.06}}},
    {"toy",     {{1,1,1.2}, {2.004,.52,.85}, {3.01,.26,.5}, {5.42,.32,.28}, {8.9,.14,.12}}},
    {"bell",    {{1,1,1.9}, {2.0,.28,1.2}, {2.76,.5,.9}, {5.40,.3,.45}, {8.93,.12,.2}}},
    {"glass",   {{1,1,.7}, {2.32,.48,.42}, {4.25,.28,.2}, {6.63,.13,.1}}},
    {"tin",     {{1,1,.36}, {1.52,.55,.3}, {2.41,.6,.24}, {3.37,.42,.18}, {4.71,.28,.12}, {6.3,.16,.08}}},
    {"skin",    {{1,1,.36}, {1.59,.6,.2}, {2.14,.4,.15}, {2.65,.3,.1}, {3.5,.18,.07}}},
    {"felt",    {{1,1,.16}, {1.52,.5,.10}, {2.2,.25,.06}}},
};
// clang-format on

// strike: something hit or plucked. mat, f, d (ring x), hard (Hz the mallet still wakes), click, bend (semitones), at
Buf strike(const Line& l, const Note& n, Rng& r) {
    Curve fc = l.curve("f", "440", true);
    double f0 = (n.f > 0 ? n.f : fc.at(0)) * n.mul, ring = l.num("d", 1), hard = l.num("hard", 2500);
    double bend = l.num("bend", 0), bendT = l.num("bendt", .025), att = l.num("at", .0015),
           beat = l.num("beat", .0012);
    std::string mat = l.str("mat", "wood");
    std::vector<Mode> modes;
    if (mat == "string") {  // a soft string, plucked at 'pos' of its length
        double pos = l.num("pos", .27);
        for (int k = 1; k <= 18; k++)
            modes.push_back({k * std::sqrt(1 + .00012 * k * k), std::abs(std::sin(PI * k * pos)) / std::pow(k, 1.35),
                             1.5 / (1 + .16 * k * k * .5)});
    } else {
        auto m = materials.find(mat);
        if (m == materials.end()) throw std::runtime_error("no material " + mat);
        modes = m->second;
    }
    double longest = 0;
    for (auto& m : modes) longest = std::max(longest, m.ring);
    double scale = ring * std::pow(440 / f0, .45);
    size_t N = size_t(std::min(6.0, longest * scale * 1.05 + .03) * SR);
    Buf y(N);
    for (size_t k = 0; k < modes.size(); k++) {
        double f = f0 * modes[k].ratio * (k ? 1 + .004 * r.b() : 1);  // no two hits are quite alike
        if (f > 11000) continue;
        double a = modes[k].amp * std::exp(-(f - f0) / hard) * (k ? 1 + .2 * r.b() : 1);
        double rate = 6.9 / (modes[k].ring * scale);
        for (int twin = 0; twin < 2; twin++) {  // two close partials: a slow shimmer, not a bare sine
            double ff = f * (1 + (twin ? beat : -beat * .3) * (k ? 1 : .6)), s = 0, c = 1, aa = a * (twin ? .3 : .7);
            if (twin) {
                double ph = r.b() * .6;
                s = std::sin(ph) * .9;
                c = std::cos(ph);
            }
            double decay = std::exp(-rate * (twin ? 1.15 : 1) / SR), e = aa, w0 = 0, wc = 1, ws = 0;
            for (size_t i = 0; i < N && e > 1e-5; i++, e *= decay) {
                if (i % 32 == 0) {  // pitch settles after the blow
                    double t = i / SR, w = 2 * PI * ff * std::pow(2, bend / 12 * std::exp(-t / bendT)) / SR;
                    if (fc.pt.size() > 1) w *= fc.at(t) / fc.at(0);
                    if (w != w0) {
                        w0 = w;
                        wc = std::cos(w);
                        ws = std::sin(w);
                    }
                    double m = 1.5 - .5 * (s * s + c * c);
                    s *= m;
                    c *= m;
                }
                y[i] += float(e * s);
                double s2 = s * wc + c * ws;
                c = c * wc - s * ws;
                s = s2;
            }
        }
    }
    if (double click = l.num("click", .25); click > 0) {  // the touch itself: a puff of soft noise
        double cf = l.num("clickf", std::min(hard * 1.2, 5200.0)), cl = l.num("clickt", .012);
        Svf v;
        for (size_t i = 0; i < N && i < cl * 6 * SR; i++) {
            v.step(r.b(), cf, .8);
            y[i] += float(click * 4 * v.bp * std::exp(-(i / SR) / cl * 1.6));
        }
    }
    for (size_t i = 0; i < N && i < att * SR; i++) y[i] *= float(.5 - .5 * std::cos(PI * i / (att * SR)));
    return y;
}

// tone: blown, sung or bowed. f=curve, harm=1,.3,.1 or form=formants (tilt), env or amp, vib=rate,cents,
// scoop=cents, breath, trem=rate,depth, drift=cents
Buf tone(const Line& l, const Note& n, Rng& r, double loop) {
    Curve fc = l.curve("f", "440", true);
    Env env(l, n, ".01,.1,.1");
    auto harm = l.list("harm", "1,.18,.06,.02"), form = l.list("form", "0"), vib = l.list("vib", "0,0"),
         trem = l.list("trem", "0,0");
    double mul = n.mul * (n.f > 0 ? n.f / fc.at(0) : 1), breath = l.num("breath", 0), drift = l.num("drift", 5),
           tilt = l.num("tilt", 1), scoop = l.num("scoop", 0);
    bool bed = l.has("bed");
    double fixed = fc.at(0) * mul;
    if (bed) {
        fixed = std::round(fixed * loop) / loop;
        vib[0] = std::round(vib[0] * loop) / loop;
        trem[0] = std::round(trem[0] * loop) / loop;
        drift = 0;
    }
    size_t N = size_t((bed ? loop : env.length()) * SR);
    double ph = 0;
    Drift dp, da;
    Svf b1, b2;
    Buf y(N);
    std::vector<double> w(40);
    for (size_t i = 0; i < N; i++) {
        double t = i / SR, f = bed ? fixed : fc.at(t) * mul;
        double grow = n.len > 0 ? std::min(1.0, t / .35) : 1;  // a player lets the note speak before shaking it
        f *= std::pow(2, (-scoop * std::exp(-t / .035) + vib[1] * grow * std::sin(2 * PI * vib[0] * t) +
                          drift * dp.next(r, 6)) /
                             1200);
        ph += 2 * PI * f / SR;
        if (ph > 2 * PI) ph -= 2 * PI;
        int K = std::min<int>(form[0] > 0 ? 40 : int(harm.size()), int(9000 / f));
        if (form[0] > 0 && i % 64 == 0)
            for (int k = 0; k < K; k++) {  // a throat: harmonics shaped by resonances
                double g = .02, fk = f * (k + 1);
                for (size_t q = 0; q < form.size(); q++) {
                    double d = (fk - form[q]) / (90 + form[q] * .09);
                    g += 1 / (1 + d * d) / (q + 1);
                }
                w[k] = g / std::pow(k + 1, tilt);
            }
        double s = std::sin(ph), s0 = 0, c2 = 2 * std::cos(ph), v = 0;
        for (int k = 0; k < K; k++) {
            v += (form[0] > 0 ? w[k] : harm[k]) * s;
            double s2 = c2 * s - s0;
            s0 = s;
            s = s2;
        }
        if (breath > 0) {
            double x = r.b();
            b1.step(x, f, 5);
            b2.step(x, std::min(f * 2.5, 5000.0), 1);
            v += breath * (b1.bp * 5 + b2.bp * .5);
        }
        double e = (bed ? 1 : env.at(t)) * (1 - trem[1] * (.5 + .5 * std::sin(2 * PI * trem[0] * t))) *
                   (bed ? 1 : 1 + .06 * da.next(r, 9));
        y[i] = float(v * e);
    }
    return y;
}

// cry: a throat and a mouth, for people and beasts. f=curve, say=m>o@.1>a@.4 (u o a e i, m is shut), size of the head
// (mouse .5, cow 1.1), rasp 0..1 (uneven pulses: a growl), breath, tilt; env, amp, vib, trem, drift as for tone
Buf cry(const Line& l, const Note& n, Rng& r) {
    static const std::map<char, std::array<double, 4>> mouths = {
        // three resonances, and how open it is
        {'m', {280, 1000, 2200, .3}}, {'u', {350, 800, 2300, .7}},   {'o', {520, 920, 2500, .9}},
        {'a', {820, 1300, 2700, 1}},  {'e', {560, 1850, 2700, .95}}, {'i', {330, 2300, 3100, .8}}};
    Curve fc = l.curve("f", "300", true), mouth[4];
    for (auto& w : split(l.str("say", "a"), '>'))
        for (int q = 0; q < 4; q++)
            mouth[q].pt.push_back({w.size() > 2 ? std::stod(w.substr(2)) : 0, mouths.at(w[0])[size_t(q)]});
    Env env(l, n, ".01,.1,.1");
    auto vib = l.list("vib", "0,0"), trem = l.list("trem", "0,0");
    double mul = n.mul * (n.f > 0 ? n.f / fc.at(0) : 1), size = l.num("size", 1), rasp = l.num("rasp", 0);
    double breath = l.num("breath", .03), tilt = l.num("tilt", .9), drift = l.num("drift", 15);
    double ph = 0, pulse = 1, g = 1, w[60];
    for (int k = 0; k < 60; k++) w[k] = std::pow(k + 1, -tilt);
    bool odd = false;
    Drift d;
    Svf res[3];
    Buf y(size_t(env.length() * SR));
    for (size_t i = 0; i < y.size(); i++) {
        double t = i / SR, wave = std::sin(2 * PI * vib[0] * t);
        double f = fc.at(t) * mul * std::pow(2, (vib[1] * wave + drift * d.next(r, 7)) / 1200);
        if ((ph += f / SR) >= 1) {  // each pulse its own strength, every other one weaker
            ph -= 1;
            odd = !odd;
            pulse = 1 - rasp * (odd ? .45 + .5 * r.u() : .4 * r.u());
        }
        g += .03 * (pulse - g);
        double s = std::sin(2 * PI * ph), s0 = 0, c2 = 2 * std::cos(2 * PI * ph), v = 0, out = 0;
        for (int k = 0, K = std::min(60, int(9000 / f)); k < K; k++) {
            v += w[k] * s;
            double s2 = c2 * s - s0;
            s0 = s;
            s = s2;
        }
        v = v * g + breath * 2 * r.b();
        for (int q = 0; q < 3; q++) {  // the mouth opens at least as wide as the note needs
            double F = mouth[q].at(t) / size;
            if (q == 0) F = std::max(F, f);
            res[q].step(v, F, F / (80 + .08 * F));
            out += res[q].bp * (q == 0 ? 1 : q == 1 ? -.8 : .45);
        }
        y[i] = float((out + .04 * v) * mouth[3].at(t) * env.at(t) *
                     (1 - trem[1] * (.5 + .5 * std::sin(2 * PI * trem[0] * t))));
    }
    return y;
}

// noise: air, cloth, sand, steam. f=curve, q, type=bp|lp|hp, env or amp, rough=rate,depth, grain=per second,ms, trem
Buf noise(const Line& l, const Note& n, Rng& r, double loop) {
    Curve fc = l.curve("f", "1500", true), qc = l.curve("q", ".8", false);
    Env env(l, Note{}, ".003,.02,.1");  // a brush stroke has its own length
    auto rough = l.list("rough", "0,0"), grain = l.list("grain", "0,8"), trem = l.list("trem", "0,0");
    std::string type = l.str("type", "bp");
    bool bed = l.has("bed");
    double tail = bed ? std::min(.4, loop * .4) : 0;
    if (bed) trem[0] = std::round(trem[0] * loop) / loop;
    size_t N = size_t((bed ? loop + tail : env.length()) * SR);
    Buf y(N);
    Svf a, b;
    Drift d;
    double g = 0, gs = 0, pink = 0;
    for (size_t i = 0; i < N; i++) {
        double t = i / SR, f = fc.at(bed ? 0 : t) * n.mul, q = qc.at(t), x = r.b();
        pink += .12 * (x - pink);
        x = x * .45 + pink * 1.3;  // darker than white: kinder to the ear
        a.step(x, f, q);
        double v = type == "lp" ? a.lp : type == "hp" ? a.hp : a.bp;
        b.step(v, f, q * .8);
        v = type == "lp" ? b.lp : type == "hp" ? b.hp : b.bp;
        double e = bed ? 1 : env.at(t);
        if (rough[1] > 0) e *= 1 - rough[1] * (.5 + .5 * d.next(r, rough[0]));
        if (trem[1] > 0) e *= 1 - trem[1] * (.5 + .5 * std::sin(2 * PI * trem[0] * t));
        if (grain[0] > 0) {  // many tiny grains instead of a flat hiss
            if (r.u() < grain[0] / SR) g = std::max(g, .25 + .75 * r.u());
            g *= std::exp(-1 / (SR * grain[1] * .001));
            gs += .02 * (g - gs);
            e *= gs;
        }
        y[i] = float(v * e);
    }
    if (bed) {  // fold the tail into the head: the noise closes on itself
        size_t L = size_t(loop * SR), X = N - L;
        for (size_t i = 0; i < X; i++) {
            double w = double(i) / X;
            y[i] = float(y[i] * std::sin(w * PI / 2) + y[i + L] * std::cos(w * PI / 2));
        }
        y.resize(L);
    }
    return y;
}

// drops: a cloud of water bubbles. n, len, lo, hi (Hz), rise (semitones), ring, skew (>1: most of them early)
Buf drops(const Line& l, const Note& nt, Rng& r) {
    int n = int(l.num("n", 12));
    double len = l.num("len", .3), lo = l.num("lo", 400), hi = l.num("hi", 1800), rise = l.num("rise", 5);
    double ring = l.num("ring", 1), skew = l.num("skew", 1.6);
    Buf y(size_t((len + .35 * ring) * SR));
    for (int k = 0; k < n; k++) {
        double t0 = k ? len * std::pow((k + r.u() - .5) / n, skew) : 0, z = r.u(),
               f = nt.mul * lo * std::pow(hi / lo, z), a = (.25 + .75 * r.u()) * (1.15 - .6 * z);
        double T = ring * (.02 + 18 / f) * (.7 + .6 * r.u()), up = rise * (.5 + r.u()), ph = 0;
        for (size_t i = 0; i < size_t(T * 3.5 * SR); i++) {
            size_t at = size_t(t0 * SR) + i;
            if (at >= y.size()) break;
            double t = i / SR;
            ph += 2 * PI * f * std::pow(2, up / 12 * (1 - std::exp(-t / T))) / SR;
            y[at] += float(a * (std::sin(ph) + .12 * std::sin(2 * ph)) * std::min(1.0, t / .0018) * std::exp(-t / T) *
                           (1 - t / (T * 3.5)));
        }
    }
    return y;
}

bool isVoice(const std::string& w) {
    return w == "strike" || w == "tone" || w == "cry" || w == "noise" || w == "drops";
}
Buf voice(const Line& l, const Note& n, Rng& r, double loop) {
    Buf y = l.kind == "strike"  ? strike(l, n, r)
            : l.kind == "tone"  ? tone(l, n, r, loop)
            : l.kind == "cry"   ? cry(l, n, r)
            : l.kind == "noise" ? noise(l, n, r, loop)
            : l.kind == "drops" ? drops(l, n, r)
                                : throw std::runtime_error("no voice " + l.kind);
    if (l.has("lp") || l.has("hp")) passes(y, l.num("lp", 0), l.num("hp", 0));
    float top = 1e-9f;
    for (float s : y) top = std::max(top, std::abs(s));
    double a = l.num("a", 1) * n.vel / top;
    for (auto& s : y) s = float(s * a);  // 'a' is always the voice's peak
    return y;
}

// --------------------------------------------------------------------------------- room and levels
// A small warm room: eight damped delay lines that feed one another. A loop is run twice, so its tail meets its head.
void room(const Buf& send, Buf& L, Buf& R, double mix, double secs, bool loop) {
    static const int len[8] = {443, 577, 701, 839, 983, 1129, 1297, 1471};
    std::array<Buf, 8> line;
    double fb[8], damp[8] = {};
    size_t at[8] = {};
    for (int k = 0; k < 8; k++) {
        line[k].assign(len[k], 0);
        fb[k] = std::pow(10, -3 * len[k] / SR / secs);
    }
    for (int pass = loop ? 0 : 1; pass < 2; pass++)
        for (size_t i = 0; i < send.size(); i++) {
            double o[8], sum = 0, l = 0, r = 0;
            for (int k = 0; k < 8; k++) {
                double v = line[k][at[k]];
                damp[k] += .42 * (v - damp[k]);
                o[k] = damp[k] * fb[k];
                sum += o[k];
                (k & 1 ? r : l) += v * (k & 2 ? -1 : 1);
            }
            for (int k = 0; k < 8; k++) {
                line[k][at[k]] = float(send[i] * (k & 4 ? -.5 : .5) + o[k] - sum * .25);
                if (++at[k] == line[k].size()) at[k] = 0;
            }
            if (pass) {
                L[i] += float(mix * l);
                if (&L != &R) R[i] += float(mix * r);
            }
        }
}

struct Biquad {
    double b0, b1, b2, a1, a2, z1 = 0, z2 = 0;
    double step(double x) {
        double y = b0 * x + z1;
        z1 = b1 * x - a1 * y + z2;
        z2 = b2 * x - a2 * y;
        return y;
    }
};
Buf kWeighted(const Buf& x) {  // the ear's weighting of ITU-R BS.1770
    double K = std::tan(PI * 1681.974450955533 / SR), Q = .7071752369554196, V = std::pow(10, 3.999843853973347 / 20),
           B = std::pow(V, .4996667741545416), a0 = 1 + K / Q + K * K;
    Biquad s{(V + B * K / Q + K * K) / a0, 2 * (K * K - V) / a0, (V - B * K / Q + K * K) / a0, 2 * (K * K - 1) / a0,
             (1 - K / Q + K * K) / a0};
    K = std::tan(PI * 38.13547087602444 / SR);
    Q = .5003270373238773;
    a0 = 1 + K / Q + K * K;
    Biquad h{1, -2, 1, 2 * (K * K - 1) / a0, (1 - K / Q + K * K) / a0};
    Buf y(x.size());
    for (size_t i = 0; i < x.size(); i++) y[i] = float(h.step(s.step(x[i])));
    return y;
}
// Loudness of the loudest window (effects: 0.2 s, about what the ear sums up), or of the whole piece, gated (win = 0).
double loudness(const std::vector<const Buf*>& ch, double win) {
    size_t N = ch[0]->size(), W = size_t((win > 0 ? win : .4) * SR), hop = W / 8;
    std::vector<double> blocks, sum(N + 1, 0);
    for (auto c : ch) {
        Buf k = kWeighted(*c);
        double acc = 0;
        for (size_t i = 0; i < N; i++) {
            acc += double(k[i]) * k[i];
            sum[i + 1] += acc;
        }
    }
    for (size_t i = 0; i == 0 || i + W <= N + hop; i += hop)
        blocks.push_back((sum[std::min(N, i + W)] - sum[std::min(i, N)]) / W);
    auto lufs = [](double p) { return -.691 + 10 * std::log10(p + 1e-12); };
    if (win > 0) return lufs(*std::max_element(blocks.begin(), blocks.end()));
    auto mean = [&](double gate) {
        double s = 0;
        int n = 0;
        for (double b : blocks)
            if (lufs(b) > gate) s += b, n++;
        return n ? s / n : 0;
    };
    return lufs(mean(lufs(mean(-70)) - 10));
}
double peakOf(const Buf& x) {
    float p = 0;
    for (float s : x) p = std::max(p, std::abs(s));
    return p;
}
double dB(double a) { return 20 * std::log10(a + 1e-9); }

void limit(const std::vector<Buf*>& ch, double ceil,
           bool loop) {  // turns peaks down smoothly, a moment before they come
    size_t N = ch[0]->size();
    int W = int(.003 * SR);
    Buf g(N, 1), m(N, 1);
    for (size_t i = 0; i < N; i++)
        for (auto c : ch) g[i] = float(std::min<double>(g[i], ceil / std::max(1e-9f, std::abs((*c)[i]))));
    auto at = [&](const Buf& b, long i) {
        return loop ? b[(i + long(N)) % long(N)] : b[std::clamp<long>(i, 0, long(N) - 1)];
    };
    if (*std::min_element(g.begin(), g.end()) >= 1) return;
    for (long i = 0; i < long(N); i++) {
        float v = 1;
        for (int k = -W; k <= W; k++) v = std::min(v, at(g, i + k));
        m[i] = v;
    }
    double s = 0;
    for (int k = -W; k <= W; k++) s += at(m, k);
    for (long i = 0; i < long(N); i++) {
        double v = s / (2 * W + 1);
        for (auto c : ch) (*c)[i] *= float(v);
        s += at(m, i + W + 1) - at(m, i - W);
    }
}
void even(Buf& L,
          Buf& R) {  // a slow hand on the fader: leans on the loudest fifth of a second, so effects keep their room
    size_t N = L.size(), W = size_t(.1 * SR);
    std::vector<double> p(N);
    double mean = 0, sum = 0;
    for (size_t i = 0; i < N; i++) mean += (p[i] = double(L[i]) * L[i] + double(R[i]) * R[i]) / N;
    for (size_t i = 0; i < 2 * W; i++) sum += p[(i + N - W) % N];
    for (size_t i = 0; i < N; i++) {
        double e = std::max(1.0, sum / (2 * W) / (mean * 1.5)), g = std::pow(e, -.35);
        sum += p[(i + W) % N] - p[(i + N - W) % N];
        L[i] *= float(g);
        R[i] *= float(g);
    }
}
void finish(const std::vector<Buf*>& ch, double soft, double warm,
            bool loop) {  // tone of the whole: rounded, no rumble, no DC
    for (auto c : ch) {
        double p = peakOf(*c) + 1e-9;
        if (warm > 0)
            for (auto& s : *c) s = float(std::tanh(s / p * (1 + 2 * warm)));
        Svf l, h;
        for (int pass = loop ? 0 : 1; pass < 2; pass++)
            for (auto& s : *c) {
                l.step(s, soft, .6);
                h.step(l.lp, 45, .7);
                if (pass) s = float(h.hp);
            }
    }
}

void fft(std::vector<double>& re, std::vector<double>& im);
double airOf(const Buf& x) {  // the share of the energy that lies above 4 kHz
    const size_t W = 2048;
    double all = 1e-12, high = 0;
    for (size_t i = 0; i == 0 || i + W / 2 < x.size(); i += W / 2) {
        std::vector<double> re(W), im(W);
        for (size_t k = 0; k < W && i + k < x.size(); k++) re[k] = x[i + k] * (.5 - .5 * std::cos(2 * PI * k / W));
        fft(re, im);
        for (size_t k = 1; k < W / 2; k++) {
            double p = re[k] * re[k] + im[k] * im[k];
            all += p;
            if (k * SR / W > 4000) high += p;
        }
    }
    return high / all;
}
// Crisp, not sharp: what is dull is lifted above 3.5 kHz, by 9 dB at most, until a hundredth of its energy is air.
void brighten(Buf& y, bool loop) {
    double lift = std::min(9.0, 10 * std::log10(.011 / (airOf(y) + 1e-9)));
    if (lift <= 0) return;
    double A = std::pow(10, lift / 40), w = 2 * PI * 3500 / SR, c = std::cos(w), r = 2 * std::sqrt(A) * std::sin(w) / std::sqrt(2),
           a0 = (A + 1) - (A - 1) * c + r;
    Biquad shelf{A * ((A + 1) + (A - 1) * c + r) / a0, -2 * A * ((A - 1) + (A + 1) * c) / a0,
                 A * ((A + 1) + (A - 1) * c - r) / a0, 2 * ((A - 1) - (A + 1) * c) / a0, ((A + 1) - (A - 1) * c - r) / a0};
    Buf dry = y;
    for (int pass = loop ? 0 : 1; pass < 2; pass++)
        for (size_t i = 0; i < y.size(); i++) y[i] = float(shelf.step(dry[i]));
}

// -------------------------------------------------------------------------------------------- WAV
void writeWav(const std::string& file, const std::vector<Buf*>& ch) {
    uint32_t n = uint32_t(ch[0]->size() * ch.size() * 2), rate = uint32_t(SR), bytes = rate * uint32_t(ch.size()) * 2,
             v;
    uint16_t c = uint16_t(ch.size()), s;
    std::ofstream o(file, std::ios::binary);
    auto w4 = [&](uint32_t x) {
        v = x;
        o.write((char*)&v, 4);
    };
    auto w2 = [&](uint16_t x) {
        s = x;
        o.write((char*)&s, 2);
    };
    o << "RIFF";
    w4(36 + n);
    o << "WAVEfmt ";
    w4(16);
    w2(1);
    w2(c);
    w4(rate);
    w4(bytes);
    w2(uint16_t(c * 2));
    w2(16);
    o << "data";
    w4(n);
    for (size_t i = 0; i < ch[0]->size(); i++)
        for (auto b : ch) w2(uint16_t(int16_t(std::lrint(std::clamp((*b)[i], -1.f, 1.f) * 32767))));
    if (!o) throw std::runtime_error("cannot write " + file);
}
std::vector<Buf> readWav(const std::string& file) {
    std::ifstream in(file, std::ios::binary);
    std::string d((std::istreambuf_iterator<char>(in)), {});
    size_t p = 12;
    int ch = 1;
    while (p + 8 <= d.size()) {
        uint32_t n;
        std::memcpy(&n, &d[p + 4], 4);
        if (!d.compare(p, 4, "fmt ")) ch = d[p + 10];
        if (!d.compare(p, 4, "data")) {
            n = uint32_t(std::min<size_t>(n, d.size() - p - 8));
            std::vector<Buf> out(ch, Buf(n / 2 / ch));
            for (size_t i = 0; i < n / 2 / ch * ch; i++) {
                int16_t s;
                std::memcpy(&s, &d[p + 8 + i * 2], 2);
                out[i % ch][i / ch] = s / 32768.f;
            }
            return out;
        }
        p += 8 + n + (n & 1);
    }
    throw std::runtime_error("no sound in " + file);
}

// ---------------------------------------------------------------------------------------- effects
uint32_t seedOf(const std::string& name) {
    uint32_t h = 2166136261u;
    for (char c : name) h = (h ^ uint8_t(c)) * 16777619u;
    return h | 1;
}

void makeSound(const std::string& in, const std::string& out) {
    auto lines = readLines(in);
    Rng r{seedOf(std::filesystem::path(in).stem().string())};
    double len = 0, loud = -21, mix = .10, secs = .35, soft = 7500, warm = .25, peak = -9;
    bool loop = false;
    for (auto& l : lines) {  // settings first
        auto v = [&](size_t i, double d) { return i < l.words.size() ? std::stod(l.words[i]) : d; };
        if (l.kind == "len") len = v(0, 1);
        else if (l.kind == "loop") {
            loop = true;
            len = v(0, 2);
        } else if (l.kind == "loud") loud = v(0, loud);
        else if (l.kind == "room") {
            mix = v(0, mix);
            secs = v(1, secs);
        } else if (l.kind == "soft") soft = v(0, soft);
        else if (l.kind == "warm") warm = v(0, warm);
        else if (l.kind == "seed") r.s += uint32_t(v(0, 1)) * 7919;
    }
    Buf y(size_t((loop ? len : 12) * SR), 0);
    for (auto& l : lines) {
        if (!isVoice(l.kind)) {
            static const std::string known = " len loop loud room soft warm seed ";
            if (known.find(" " + l.kind + " ") == std::string::npos)
                throw std::runtime_error("unknown word " + l.kind);
            continue;
        }
        // repeats: rep hits or a list of notes, 'every' seconds apart, jit (seconds of disorder), accel (interval x),
        // fall (level x), fj (random semitones), aj (random share of the level)
        auto notes = l.has("notes") ? l.list("notes", "") : std::vector<double>{};
        int rep = int(l.num("rep", notes.empty() ? 1 : double(notes.size())));
        double t = l.num("t", 0), gap = l.num("every", .1), vel = 1;
        for (int k = 0; k < rep; k++) {
            Note n;
            double fj = l.num("fj", 0);
            n.mul = std::pow(2, fj * r.b() / 12);
            if (l.kind == "strike" && notes.empty() && fj >= 1) {  // tuned things stay in the five notes, whatever the dice say
                double f = l.curve("f", "440", true).at(0);
                n.mul = inScale(f * n.mul) / f * (1 + .004 * r.b());
            }
            n.vel = vel * (1 - l.num("aj", rep > 1 ? .15 : 0) * r.u());
            if (!notes.empty() && (n.f = notes[size_t(k) % notes.size()]) <= 0) {
                t += gap;
                continue;
            }  // 0 is a rest
            Buf v = voice(l, n, r, len);
            size_t at = size_t(std::max(0.0, t + (k ? l.num("jit", 0) * r.b() : 0)) * SR);
            for (size_t i = 0; i < v.size(); i++) {
                size_t j = at + i;
                if (loop) j %= y.size();
                else if (j >= y.size()) break;
                y[j] += v[i];
            }
            t += gap;
            gap *= l.num("accel", 1);
            vel *= l.num("fall", 1);
        }
    }
    Buf send = y;
    room(send, y, y, mix * .5, secs, loop);
    finish({&y}, soft, warm, loop);
    brighten(y, loop);
    if (!loop) {  // cut where it has faded away, with a short fade
        double p = peakOf(y);
        size_t end = y.size();
        while (end > 1 && std::abs(y[end - 1]) < p * .0022) end--;
        if (len > 0) end = std::min(end, size_t(len * SR));
        size_t start = 0;
        while (start < end && std::abs(y[start]) < p * .004) start++;  // nothing waits at the front
        size_t heard = start;
        while (heard < end && std::abs(y[heard]) < p * .1) heard++;
        start = std::max(start, heard - std::min(heard, size_t(.012 * SR)));
        y = Buf(y.begin() + long(start), y.begin() + long(end));
        size_t F = std::min<size_t>(y.size() / 3, size_t(.03 * SR));
        for (size_t i = 0; i < F; i++) y[y.size() - 1 - i] *= float(.5 - .5 * std::cos(PI * i / F));
        size_t rise = heard - start > size_t(.006 * SR) ? 200 : 24;
        for (size_t i = 0; i < rise && i < y.size(); i++) y[i] *= float(i) / float(rise);
    }
    double gain = loud - loudness({&y}, .2);
    gain = std::min(gain, peak + 5 - dB(peakOf(y)));  // the limiter may take 5 dB, no more
    for (auto& s : y) s *= float(std::pow(10, gain / 20));
    limit({&y}, std::pow(10, peak / 20), loop);
    writeWav(out, {&y});
}

// A clip without a recipe: the same lift, at the loudness that it had.
void airClip(const std::string& in, const std::string& out) {
    Buf y = readWav(in)[0];
    double loud = loudness({&y}, .2);
    brighten(y, false);
    double gain = loud - loudness({&y}, .2);
    for (auto& s : y) s *= float(std::pow(10, gain / 20));
    limit({&y}, std::pow(10, -9 / 20.0), false);
    writeWav(out, {&y});
}

// ------------------------------------------------------------------------------------------ music
// A score is made of these lines:
//   tempo 100, beats 4 (in a bar), swing .05, room MIX SECONDS, chord NAME notes..., include FILE
//   inst NAME gain= pan= send=     with its voices on the lines below; named again, only the given figures change
//   section NAME [like OTHER]      with one line for each instrument, and 'harm' naming the chords of every bar
//   form A B A                     the order of the sections
// In a bar, between '|', the words share the time evenly: E5 a note, C4+E4 together, - held on, . rest; ' after a note
// is louder, ` softer. A line with '%' is a pattern, repeated bar by bar (several take turns); its digits are notes of
// the bar's chord, low to high, 456 a strum. x plays an instrument at its own pitch; 'off' silences an inherited line.
struct Inst {
    double gain = 1, pan = 0, send = .3, human = .006, strum = .014;
    std::vector<Line> layers;
};
struct Part {
    bool pattern = false;
    std::vector<std::vector<std::string>> bars;
};
using Section = std::map<std::string, Part>;

void makeMusic(const std::string& in, const std::string& out, const std::string& only) {
    Rng r{seedOf(std::filesystem::path(in).stem().string())};
    double tempo = 100, beats = 4, swing = 0, mix = .2, secs = 1.1, loud = -23, soft = 8500;
    std::map<std::string, std::vector<double>> chords;
    std::map<std::string, Inst> inst;
    std::map<std::string, Section> sections;
    std::vector<std::string> form;
    std::string curInst, curSec;
    for (auto& l : readLines(in)) {
        auto v = [&](size_t i) { return std::stod(l.words.at(i)); };
        if (l.kind == "tempo") tempo = v(0);
        else if (l.kind == "beats") beats = v(0);
        else if (l.kind == "swing") swing = v(0);
        else if (l.kind == "room") mix = v(0), secs = v(1);
        else if (l.kind == "loud") loud = v(0);
        else if (l.kind == "soft") soft = v(0);
        else if (l.kind == "form") form = l.words;
        else if (l.kind == "chord") {
            for (size_t i = 1; i < l.words.size(); i++) chords[l.words[0]].push_back(pitch(l.words[i]));
        } else if (l.kind == "inst") {
            curInst = l.words.at(0);
            Inst& I = inst[curInst];  // named again: only the given figures change
            I.gain = std::pow(10, l.num("gain", dB(I.gain)) / 20);
            I.pan = l.num("pan", I.pan);
            I.send = l.num("send", I.send);
            I.human = l.num("human", I.human);
            I.strum = l.num("strum", I.strum);
        } else if (isVoice(l.kind)) inst.at(curInst).layers.push_back(l);
        else if (l.kind == "section") {
            curSec = l.words.at(0);
            if (l.words.size() > 2) sections[curSec] = sections.at(l.words[2]);
        } else if (l.kind == "harm" || inst.count(l.kind)) {
            Part p;
            for (auto& w : l.words) {
                if (w == "|" || w == "%") {
                    p.pattern |= w == "%";
                    p.bars.emplace_back();
                } else if (w == "off") p.bars.clear();
                else {
                    if (p.bars.empty()) throw std::runtime_error("bar line missing: " + l.kind);
                    p.bars.back().push_back(w);
                }
            }
            std::erase_if(p.bars, [](auto& b) { return b.empty(); });
            sections[curSec][l.kind] = p;
        } else throw std::runtime_error("unknown word " + l.kind);
    }
    double beat = 60 / tempo, barLen = beat * beats;
    int bars = 0;
    for (auto& s : form) bars += int(sections.at(s).at("harm").bars.size());
    size_t N = size_t(bars * barLen * SR);
    Buf L(N, 0), R(N, 0), send(N, 0);
    auto when = [&](int bar, double x) {  // place in the bar -> seconds, with swing inside the beat
        double b = x * beats, i = std::floor(b + 1e-6), f = b - i, h = .5 + swing;
        return (bar * beats + i + (f < .5 ? f * 2 * h : h + (f - .5) * 2 * (1 - h))) * beat;
    };
    auto play = [&](const Inst& I, double f, double t, double len, double vel) {
        for (auto& l : I.layers) {
            Note n;
            n.f = l.has("own") ? 0 : f;
            n.len = len;
            n.vel = vel * I.gain;
            Buf v = voice(l, n, r, 0);
            double a = (I.pan + 1) * PI / 4, gl = std::cos(a), gr = std::sin(a);
            size_t at = size_t((t + N / SR) * SR);
            for (size_t i = 0; i < v.size(); i++) {
                size_t j = (at + i) % N;
                L[j] += float(v[i] * gl);
                R[j] += float(v[i] * gr);
                send[j] += float(v[i] * I.send);
            }
        }
    };
    int bar0 = 0;
    for (auto& name : form) {
        Section& S = sections.at(name);
        auto& harm = S.at("harm").bars;
        int nb = int(harm.size());
        for (auto& [who, part] : S) {
            if (who == "harm" || part.bars.empty() || (!only.empty() && only != who)) continue;
            const Inst& I = inst.at(who);
            struct Ev {
                std::string w;
                double t0, t1;
                int bar;
                double x;
            };
            std::vector<Ev> evs;
            bool open = false;
            for (int b = 0; b < nb; b++) {
                auto& words = part.bars[size_t(b) % part.bars.size()];
                for (size_t k = 0; k < words.size(); k++) {
                    double x0 = double(k) / words.size(), e = when(bar0 + b, double(k + 1) / words.size());
                    if (words[k] == "-") {
                        if (open) evs.back().t1 = e;
                    } else if (words[k] == ".") open = false;
                    else {
                        evs.push_back({words[k], when(bar0 + b, x0), e, b, x0});
                        open = true;
                    }
                }
            }
            for (auto& e : evs) {
                double vel =
                    (e.x == 0 ? 1.06 : .96) * (1 + .07 * std::sin(PI * (e.bar % 4 + e.x) / 4)) * (1 + .07 * r.b());
                std::string w = e.w;
                while (w.back() == '\'' || w.back() == '`') {
                    vel *= w.back() == '\'' ? 1.25 : .62;
                    w.pop_back();
                }
                std::vector<double> fs;
                auto& h = harm[size_t(e.bar)];
                auto& chord = chords.at(h[size_t(e.x * h.size() + 1e-6)]);
                if (w == "x") fs = {0};
                else if (isdigit(w[0])) {
                    for (char c : w) fs.push_back(chord.at(std::min<size_t>(size_t(c - '1'), chord.size() - 1)));
                } else
                    for (auto& p : split(w, '+')) fs.push_back(pitch(p));
                double t = e.t0 + I.human * r.b();
                vel /= std::sqrt(double(fs.size()));
                for (double f : fs) {
                    play(I, f, t, e.t1 - e.t0, vel);
                    t += fs.size() > 1 ? I.strum * (.8 + .4 * r.u()) : 0;
                }
            }
        }
        bar0 += nb;
    }
    room(send, L, R, mix, secs, true);
    finish({&L, &R}, soft, 0, true);
    even(L, R);
    if (!only.empty()) {
        printf("%-10s %6.1f LU\n", only.c_str(), loudness({&L, &R}, 0));
        return;
    }
    double g = std::pow(10, (loud - loudness({&L, &R}, 0)) / 20);
    for (auto b : {&L, &R})
        for (auto& s : *b) s *= float(g);
    limit({&L, &R}, std::pow(10, -10 / 20.0), true);
    writeWav(out, {&L, &R});
}

// ---------------------------------------------------------------------------------------- measure
void fft(std::vector<double>& re, std::vector<double>& im) {
    size_t n = re.size();
    for (size_t i = 1, j = 0; i < n; i++) {
        size_t b = n >> 1;
        for (; j & b; b >>= 1) j ^= b;
        j ^= b;
        if (i < j) std::swap(re[i], re[j]), std::swap(im[i], im[j]);
    }
    for (size_t len = 2; len <= n; len <<= 1)
        for (size_t i = 0; i < n; i += len)
            for (size_t k = 0; k < len / 2; k++) {
                double a = -2 * PI * k / len, c = std::cos(a), s = std::sin(a);
                size_t p = i + k, q = p + len / 2;
                double x = re[q] * c - im[q] * s, y = re[q] * s + im[q] * c;
                re[q] = re[p] - x;
                im[q] = im[p] - y;
                re[p] += x;
                im[p] += y;
            }
}
void measure(const std::string& file) {
    auto ch = readWav(file);
    std::vector<const Buf*> c;
    for (auto& b : ch) c.push_back(&b);
    const Buf& x = ch[0];
    size_t N = x.size();
    double peak = 0, dc = 0;
    for (auto& b : ch) peak = std::max(peak, peakOf(b));
    for (float s : x) dc += s / N;
    size_t on = 0, top = 0;
    while (on < N && std::abs(x[on]) < peak * .1) on++;
    while (top < N && std::abs(x[top]) < peak * .6) top++;
    double e = 0, ec = 0, hi = 0;
    const size_t W = 2048;
    for (size_t i = 0; i == 0 || i + W / 2 < N; i += W / 2) {
        std::vector<double> re(W), im(W);
        for (size_t k = 0; k < W && i + k < N; k++) re[k] = x[i + k] * (.5 - .5 * std::cos(2 * PI * k / W));
        fft(re, im);
        for (size_t k = 1; k < W / 2; k++) {
            double p = re[k] * re[k] + im[k] * im[k], f = k * SR / W;
            e += p;
            ec += p * f;
            if (f > 6000) hi += p;
        }
    }
    std::vector<float> d(N);
    for (size_t i = 1; i < N; i++) d[i] = std::abs(x[i] - x[i - 1]);
    std::sort(d.begin(), d.end());
    std::vector<Buf> small(ch);
    std::vector<const Buf*> sc;
    for (auto& b : small) {
        passes(b, 0, 400);
        sc.push_back(&b);
    }  // what a tablet's speaker leaves
    double seam = std::abs(x[0] - x[N - 1]) /
                  (d[size_t(N * .99)] + 1e-6);  // < 1: the join is no step the clip does not make anyway
    printf(
        "%-22s len %6.2f  peak %6.1f  L200 %6.1f  M %6.1f  I %6.1f  tablet %6.1f  onset %5.1fms  att %6.1fms  "
        "centroid %5.0f  >6k %5.2f%%  dc %.4f  first %5.1f last %5.1f  seam %.2f\n",
        std::filesystem::path(file).stem().c_str(), N / SR, dB(peak), loudness(c, .2), loudness(c, .4),
        loudness(c, 0), loudness(sc, .2), on / SR * 1e3, top / SR * 1e3, ec / e, 100 * hi / e, dc, dB(std::abs(x[0])),
        dB(std::abs(x[N - 1])), seam);
}

int main(int n, char** a) try {
    std::string mode = n > 1 ? a[1] : "";
    if (mode == "sound" && n == 4) makeSound(a[2], a[3]);
    else if (mode == "music" && n == 4) makeMusic(a[2], a[3], "");
    else if (mode == "air" && n == 4) airClip(a[2], a[3]);
    else if (mode == "balance" && n > 3)
        for (int i = 3; i < n; i++) makeMusic(a[2], "", a[i]);
    else if (mode == "measure" && n > 2)
        for (int i = 2; i < n; i++) measure(a[i]);
    else {
        std::cerr << "synth sound RECIPE OUT.wav | music SCORE OUT.wav | balance SCORE INST... | measure WAV...\n";
        return 2;
    }
    return 0;
} catch (const std::exception& e) {
    std::cerr << (n > 2 ? a[2] : "") << ": " << e.what() << "\n";
    return 1;
}
