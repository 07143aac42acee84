import type { ChangeAction, TitleLine } from "#shared/desktop/computer-access/ChangeTitle.ts"

type ChangeKey =
  | ChangeAction
  | "create_with_files"
  | "delete_with_files"
  | "trash_with_files"
  | "move_as"
  | "copy_as"
  | "rename_to"
  | "duplicate_as"

/** Names the sentence for a change: with what it takes along, and with the new name. */
export function toChangeKey({
  action,
  innerFileCount,
  newName
}: Pick<TitleLine, "action" | "innerFileCount" | "newName">): ChangeKey {
  switch (action) {
    case "create":
    case "delete":
    case "trash":
      return innerFileCount > 0 ? (`${action}_with_files` as const) : action
    case "move":
    case "copy":
    case "duplicate":
      return newName === null ? action : (`${action}_as` as const)
    case "rename":
      return newName === null ? action : "rename_to"
    default:
      return action
  }
}
