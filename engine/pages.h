#pragma once

// The pieces of drawn pictures that were on show lately, side by side on a few textures: so drawing seldom changes the
// texture, and memory holds little more than what is seen.

#include "engine/sprite.h"
#include <list>
#include <stb/stb_rect_pack.h>
#include <unordered_map>

class Pages {
public:
	struct Place {
		unsigned texture;
		Vector2 from, to; // 0 to 1: the lower left and upper right corner of the piece
	};

	void Begin(); // a picture is about to be drawn
	// Its pixels are there after Read; none while they are on their way. Half the size is enough for what is drawn
	// small.
	const Place* Show(const Piece& piece, bool isSmall);
	bool HasNew() const { return !m_new.empty(); }
	void Read();
	void Forget(); // all; what is still on show is read again

private:
	struct Page {
		unsigned texture = 0;
		stbrp_context packer;
		std::vector<stbrp_node> nodes;
		int filled = 0, shown = 0; // pixels; the second in this picture
	};
	struct Known {
		Page* page;
		Place place;
		bool isHalf;
		long shown; // the last picture with it
	};
	Known Add(const Piece& piece, bool isHalf);
	Page& AddPage();
	void Clear(Page& page);

	std::list<Page> m_pages;
	std::unordered_map<uint64_t, Known> m_known; // by where a piece begins in the file
	struct New {
		Piece piece;
		bool isHalf;
		unsigned texture;
		int x, y;
	};
	std::vector<New> m_new;
	long m_picture = 0;
};
