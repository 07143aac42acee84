/*
 * Draws the owner's bubble menu if there is a function for it, else the standard one. Both get the
 * same props, without `renderBubbleMenu` itself.
 */
import type { ReactNode } from "react"
import {
  FileMarkdownBubbleMenu,
  type FileMarkdownBubbleMenuProps
} from "./FileMarkdownBubbleMenu.tsx"

export interface MarkdownBubbleMenuProps extends FileMarkdownBubbleMenuProps {
  /** A menu of the owner's own. */
  readonly renderBubbleMenu?: ((props: FileMarkdownBubbleMenuProps) => ReactNode) | undefined
}

export function renderMarkdownBubbleMenu({
  renderBubbleMenu,
  ...props
}: MarkdownBubbleMenuProps): ReactNode {
  return renderBubbleMenu ? renderBubbleMenu(props) : <FileMarkdownBubbleMenu {...props} />
}
