/** As many as there are pictures of agents. */
export const AGENT_ICON_COUNT = 16

/** The same agent always has the same picture. */
export function getAgentIconIndex(agentId: string): number {
  let hash = 0
  for (const character of agentId) hash = (hash * 31 + character.codePointAt(0)!) % 65_521
  return hash % AGENT_ICON_COUNT
}

/**
 * Agents that stand beside each other look different, as long as there are enough pictures. The order of
 * the ids makes no difference.
 */
export function getDistinctAgentIconIndices(
  agentIds: readonly string[]
): ReadonlyMap<string, number> {
  const indices = new Map<string, number>()
  const used = new Set<number>()
  for (const id of [...new Set(agentIds)].toSorted()) {
    let index = getAgentIconIndex(id)
    while (used.has(index) && used.size < AGENT_ICON_COUNT) index = (index + 1) % AGENT_ICON_COUNT
    indices.set(id, index)
    used.add(index)
  }
  return indices
}
