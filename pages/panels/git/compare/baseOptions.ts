import type { GitBranch } from "#shared/desktop/modules/index.ts"

export interface BaseOptions {
  readonly shown: readonly string[]
  /** How many more there are. */
  readonly hiddenCount: number
}

/** More are found by their name. */
export const BASE_OPTION_LIMIT = 50

/** The branches to compare with. Unless somebody searches, the likely ones come first. */
export function baseOptions(
  branches: readonly GitBranch[],
  base: string | null,
  search: string
): BaseOptions {
  const query = search.trim().toLowerCase()
  const names = new Set<string>()
  if (query === "") {
    if (base !== null && branches.some(({ name }) => name === base)) names.add(base)
    for (const { name, scope } of branches) if (scope === "local") names.add(name)
  }
  for (const { name } of branches) if (name.toLowerCase().includes(query)) names.add(name)
  return {
    shown: [...names].slice(0, BASE_OPTION_LIMIT),
    hiddenCount: Math.max(0, names.size - BASE_OPTION_LIMIT)
  }
}
