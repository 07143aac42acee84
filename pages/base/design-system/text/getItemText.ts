import { isValidElement, type ReactNode } from "react"

/** The plain text of an item whose content is markup, for search and for accessible names. */
export function getItemText(node: ReactNode): string | undefined {
  if (typeof node === "string") return node
  if (typeof node === "number") return String(node)
  if (Array.isArray(node)) {
    return node.map((child: ReactNode) => getItemText(child) ?? "").join("") || undefined
  }
  if (isValidElement<{ readonly children?: ReactNode }>(node)) {
    return getItemText(node.props.children)
  }
  return undefined
}
