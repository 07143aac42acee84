import { codeKinds } from "#shared/helpers/code-colours/index.ts"
import { CODE_BLOCK_CLASS } from "./createCodeBlockWithLanguage.ts"

/** Styles by the class names of coloured code. `root` is the code itself. */
export type HighlightingTheme = Readonly<Record<string, Readonly<Record<string, string>>>>

/** The design's colours change with its theme, so both themes name the same. */
const kinds = Object.fromEntries(
  codeKinds.slice(1).map((kind) => [`code-${kind}`, { color: `var(--code-${kind})` }])
)

export const quorvelSunsetLight: HighlightingTheme = {
  root: { color: "var(--text-default)", colorScheme: "light" },
  ...kinds
}

export const quorvelSunsetDark: HighlightingTheme = {
  ...quorvelSunsetLight,
  root: { color: "var(--text-default)", colorScheme: "dark" }
}

export function convertThemeToCss(theme: HighlightingTheme, scope: string): string {
  const rules = Object.entries(theme).map(([name, styles]) => {
    const selector = name === "root" ? `${scope} code` : `${scope} .${name}`
    const declarations = Object.entries(styles).map(
      ([property, value]) =>
        `${property.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)}: ${value}`
    )
    return `${selector} { ${declarations.join("; ")}; }`
  })
  return rules.join("\n")
}

const STYLE_ID = "file-markdown-code-themes"

let providers = 0

/** One style sheet for all editors on the page. It goes with the last of them. */
export function mountCodeBlockThemes(): () => void {
  providers++
  if (!document.getElementById(STYLE_ID)) {
    const style = document.createElement("style")
    const scope = `.${CODE_BLOCK_CLASS}`
    style.id = STYLE_ID
    style.textContent = [
      convertThemeToCss(quorvelSunsetLight, scope),
      convertThemeToCss(quorvelSunsetDark, `[data-theme="dark"] ${scope}`)
    ].join("\n")
    document.head.append(style)
  }
  return () => {
    providers--
    if (providers === 0) document.getElementById(STYLE_ID)?.remove()
  }
}
