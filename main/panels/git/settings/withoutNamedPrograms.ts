import type { GitSetting } from "../../git-process/index.ts"
import { isOfRepository, type ConfiguredSetting } from "./parseSettings.ts"

const OFF: Readonly<Record<string, string>> = {
  clean: "",
  smudge: "",
  process: "",
  required: "false"
}

/** What "git lfs install --local" writes. */
const LFS: Readonly<Record<string, string>> = {
  clean: "git-lfs clean -- %f",
  smudge: "git-lfs smudge -- %f",
  process: "git-lfs filter-process",
  required: "true"
}

/**
 * A repository can name programs that files pass through on their way, and asking for its changes would
 * start them. These settings bring back what the user has set for all repositories, or nothing.
 */
export function withoutNamedPrograms(
  settings: readonly ConfiguredSetting[]
): ReadonlyMap<string, string> {
  const ofRepository = settings.filter(isOfRepository)
  const own = new Map(
    settings.filter((setting) => !isOfRepository(setting)).map(({ name, value }) => [name, value])
  )
  const filters = new Set(
    ofRepository.flatMap(({ name, value }) => {
      const [, filter, key = ""] = /^filter\.(.*)\.([^.]+)$/s.exec(name) ?? []
      const isKnown = filter === "lfs" && LFS[key] === value
      return filter === undefined || isKnown ? [] : [filter]
    })
  )
  const overrides = new Map(
    [...filters].flatMap((filter) =>
      Object.entries(OFF).map(([key, off]): GitSetting => {
        const name = `filter.${filter}.${key}`
        return [name, own.get(name) ?? off]
      })
    )
  )
  // These are programs that LFS starts in turn.
  if (ofRepository.some(({ name }) => name.startsWith("lfs.extension."))) {
    for (const [key, off] of Object.entries(OFF)) overrides.set(`filter.lfs.${key}`, off)
  }
  return overrides
}

/** Submodules get the same settings as their parent. What one of them must not have is off for all. */
export function joinOverrides(
  all: readonly ReadonlyMap<string, string>[]
): ReadonlyMap<string, string> {
  const joined = new Map<string, string>()
  for (const [name, value] of all.flatMap((overrides) => [...overrides])) {
    const isSame = (joined.get(name) ?? value) === value
    joined.set(name, isSame ? value : OFF[name.slice(name.lastIndexOf(".") + 1)]!)
  }
  return joined
}
