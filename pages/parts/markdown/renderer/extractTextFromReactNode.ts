import { isValidElement, type ReactNode } from "react"

/** The text of rendered content, as far as its elements hold it as children. */
export function extractTextFromReactNode(value: ReactNode): string {
  if (typeof value === "string") return value
  if (typeof value === "number" || typeof value === "bigint") return String(value)
  if (Array.isArray(value)) return value.map(extractTextFromReactNode).join("")
  if (!isValidElement(value)) return ""
  const { props } = value
  if (typeof props !== "object" || props === null || !("children" in props)) return ""
  return extractTextFromReactNode(props.children as ReactNode)
}
