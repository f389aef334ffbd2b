#include "engine/ref.h"

Link::Link(const Referable* target) {
	if (!target || target->m_unlinked) return;
	if (!target->m_block) target->m_block = new Referable::Block{target, 0};
	m_block = target->m_block;
	++m_block->refs;
}

Link::~Link() {
	if (!m_block || --m_block->refs > 0) return;
	if (m_block->target) m_block->target->m_block = nullptr;
	delete m_block;
}

void Referable::Unlink() {
	m_unlinked = true;
	if (m_block) m_block->target = nullptr;
	m_block = nullptr;
}
