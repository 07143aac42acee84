import type { Node } from "prosemirror-model"
import { PASTED_TEXT_NODE_NAME, SLASH_NODE_NAME } from "../../content/composerSchema.ts"

/** What stands for a leaf where only text can stand. */
export function getFormattingLeafText({ type, attrs }: Node): string {
  switch (type.name) {
    case "hard_break":
      return "\n"
    case SLASH_NODE_NAME:
      return attrs.selectedLabel as string
    case PASTED_TEXT_NODE_NAME:
      return attrs.text as string
    default:
      return ""
  }
}
