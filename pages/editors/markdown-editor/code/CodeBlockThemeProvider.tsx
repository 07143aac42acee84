/*
 * Keeps the code block styles mounted as long as this component is.
 */
import { useLayoutEffect } from "react"
import { mountCodeBlockThemes } from "./codeBlockThemes.ts"

export function CodeBlockThemeProvider() {
  useLayoutEffect(mountCodeBlockThemes, [])
  return null
}
