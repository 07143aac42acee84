import type { UriCommand } from "../opening/UriCommands.ts"

const MAX_TOP_LEVEL_EDITORS = 3

export type MenuEntry =
  | { readonly kind: "command"; readonly command: UriCommand }
  | {
      readonly kind: "submenu"
      readonly title: string
      readonly commands: readonly UriCommand[]
    }

/** Puts the commands of a large group into a menu of their own, in the place of the first. */
export function menuEntries(commands: readonly UriCommand[]): readonly MenuEntry[] {
  const groups = Map.groupBy(commands, ({ group }) => group)
  return commands.flatMap((command): readonly MenuEntry[] => {
    const { group: title } = command
    const group = title === undefined ? [command] : (groups.get(title) ?? [])
    if (title === undefined || group.length <= MAX_TOP_LEVEL_EDITORS) {
      return [{ kind: "command", command }]
    }
    return command === group[0] ? [{ kind: "submenu", title, commands: group }] : []
  })
}
