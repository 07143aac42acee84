import { createCodeTheme, type CodeKind } from "#shared/helpers/code-colours/createCodeTheme.ts"
import { codeKinds } from "#shared/helpers/code-colours/index.ts"

/** Colours stand for kinds here: the page has the real ones, light and dark. */
const colours = Object.fromEntries(
  codeKinds.map((kind, index) => [kind, `#00000${index}`])
) as Record<CodeKind, string>

export function kindOfColour(colour: string | undefined): number {
  return Number(colour?.at(-1) ?? 0)
}

export const codeTheme = createCodeTheme({
  name: "kinds",
  type: "light",
  background: "#ffffff",
  colours
})
