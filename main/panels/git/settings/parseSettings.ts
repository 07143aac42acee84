export interface ConfiguredSetting {
  /** "local" and "worktree" are the repository's own. */
  readonly scope: string
  /** Such as "file:.git/config". */
  readonly origin: string
  readonly name: string
  readonly value: string
}

/** Reads what `git config --list --show-scope --show-origin -z` says. */
export function parseSettings(output: string): readonly ConfiguredSetting[] {
  const fields = output.split("\0")
  return Array.from({ length: Math.floor(fields.length / 3) }, (_, place) => {
    const [scope = "", origin = "", setting = ""] = fields.slice(place * 3)
    const end = setting.indexOf("\n")
    return end === -1
      ? { scope, origin, name: setting, value: "" }
      : { scope, origin, name: setting.slice(0, end), value: setting.slice(end + 1) }
  })
}

export const isOfRepository = ({ scope }: ConfiguredSetting): boolean =>
  scope === "local" || scope === "worktree"
