/*
 * Compares the theme's style sheets with what `cn` knows, so that a token added to the styles but
 * not to the merge configuration is noticed.
 */
import { readFileSync } from "node:fs"
import { expect, it } from "vitest"
import { cn } from "./cn.ts"

/** For each kind of token: its utility, a class that replaces it, and one that it stands beside. */
const kinds = {
  "text-color": ["text", "text-current", "text-base"],
  "background-color": ["bg", "bg-current", "bg-clip-text"],
  "border-color": ["border", "border-current", "border-2"],
  "ring-color": ["ring", "ring-current", "ring-2"],
  text: ["text", "text-base", "text-current"],
  "font-weight": ["font", "font-normal", "font-sans"],
  radius: ["rounded", "rounded-none", "border-2"],
  shadow: ["shadow", "shadow-none", "ring-2"],
  "inset-shadow": ["inset-shadow", "inset-shadow-none", "shadow-none"],
  container: ["max-w", "max-w-none", "w-full"],
  spacing: ["px", "px-2", "py-2"],
  "z-index": ["z", "z-10", "top-0"],
  "transition-duration": ["duration", "duration-100", "ease-in"],
  animate: ["animate", "animate-none", "transition-none"]
} as const

it("tells every token of the theme by its kind", () => {
  const theme = ["theme", "scale"]
    .map((name) => readFileSync(new URL(`../styles/${name}.css`, import.meta.url), "utf8"))
    .join("")
  const mistaken = Object.entries(kinds).flatMap(([kind, [utility, replacing, beside]]) => {
    // The lookahead keeps `--text-color-…` out of the kind "text", whose pattern would match it
    // too.
    const names = [...theme.matchAll(new RegExp(`^ {2}--${kind}-((?!color-)[a-z0-9-]+):`, "gm"))]
    // A kind without any token would otherwise pass without testing anything.
    expect(names, kind).not.toEqual([])
    // A line height belongs to its text size and is no class of its own. For "z-dock" the result
    // has to be "top-0 z-10": the later `z-10` replaces it, and `top-0` stays. A token that `cn`
    // does not know would remain as a third class and be listed.
    return names
      .map(([, name]) => `${utility}-${name}`)
      .filter((token) => !token.endsWith("--line-height"))
      .filter((token) => cn(token, beside, replacing) !== `${beside} ${replacing}`)
  })
  expect(mistaken).toEqual([])
})
