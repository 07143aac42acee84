/*
 * Splits commands between the groups a caller draws itself and the rest, keeping their order
 * within each list.
 */
import type { SivoKeybinding } from "#shared/desktop/keybindings/index.ts"

type Category = SivoKeybinding["category"]
type Command = Pick<SivoKeybinding, "category">

export interface CategoryPartition<Item> {
  /** For groups with more than commands in them. */
  readonly handWritten: {
    readonly chats: readonly Item[]
    readonly modes: readonly Item[]
    readonly settings: readonly Item[]
  }
  /** All that nobody else shows. */
  readonly own: readonly Item[]
}

export function partitionByCategory<Item extends Command>(
  commands: readonly Item[],
  renderedGroups: readonly Category[]
): CategoryPartition<Item> {
  // A category that was not asked for gives an empty list here, and its commands go to `own`. One
  // that was asked for but has no field, such as "view", appears in neither.
  const take = (category: Category): readonly Item[] =>
    renderedGroups.includes(category)
      ? commands.filter((command) => command.category === category)
      : []
  return {
    handWritten: { chats: take("chats"), modes: take("modes"), settings: take("settings") },
    own: commands.filter(({ category }) => !renderedGroups.includes(category))
  }
}
