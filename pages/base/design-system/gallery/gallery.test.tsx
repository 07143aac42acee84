/*
 * Draws every example of every gallery section, first in the light and then in the dark theme, and
 * gathers what is wrong with the page: animations that still take time under reduced motion, and
 * violations that axe finds. Both checks look at the whole document, so each drawing is removed
 * before the next one comes. The comparison with an empty list stands after the loops, so that one
 * failure names the problems of the whole section.
 */
import axe from "axe-core"
import { beforeAll, expect, it, vi } from "vitest"
import { cdp } from "vitest/browser"
import { gallerySections } from "./gallerySections.ts"
import { mount } from "./mount.tsx"

/** Out of reach while a menu or a dialog holds the focus, though its controls could take it. */
const behindOverlays = "[data-aria-hidden]"

beforeAll(async () => {
  // Where the tests before this one have left the pointer, something may lie under it.
  await cdp().send("Input.dispatchMouseEvent", { type: "mouseMoved", x: 0, y: 0 })
  await cdp().send("Emulation.setEmulatedMedia", {
    features: [{ name: "prefers-reduced-motion", value: "reduce" }]
  })
})

it.each([...gallerySections.keys()])(
  "%s: names, roles, contrast and reduced motion",
  async (name) => {
    const section = await gallerySections.get(name)!()
    const problems: string[] = []
    for (const [title, example] of Object.entries(section.examples)) {
      const Example = typeof example === "function" ? example : example.Example
      for (const theme of ["light", "dark"] as const) {
        const unmount = await mount(<Example />, theme)
        await vi.dynamicImportSettled()
        const found = await problemsOfPage()
        problems.push(...found.map((problem) => `${title}, ${theme}: ${problem}`))
        unmount()
      }
    }
    expect(problems, problems.join("\n")).toEqual([])
  },
  120_000
)

async function problemsOfPage(): Promise<string[]> {
  const moving = document.getAnimations().filter(isMoving)
  return [
    ...moving.map(({ effect }) => `moves although motion is reduced: ${targetOf(effect)}`),
    ...(await axeProblems())
  ]
}

function isMoving({ effect }: Animation): boolean {
  // Without an effect the duration is undefined, which turns into NaN and is not above 0; an
  // animation of 0 ms does not count either.
  return Number(effect?.getComputedTiming().duration) > 0
}

function targetOf(effect: AnimationEffect | null): string {
  return effect instanceof KeyframeEffect ? (effect.target?.outerHTML ?? "") : ""
}

async function axeProblems(): Promise<string[]> {
  // Large text is held to 4.5 as well, where WCAG AA asks only for 3: a heading with a contrast of
  // 3.5 is reported here.
  const contrastRatio = { normal: { expected: 4.5 }, large: { expected: 4.5 } }
  axe.configure({ checks: [{ id: "color-contrast", options: { contrastRatio } }] })
  const { violations } = await axe.run(
    { exclude: [behindOverlays] },
    {
      runOnly: ["wcag2a", "wcag2aa"],
      // The browser itself lets keys reach what scrolls and holds nothing to focus.
      rules: { "scrollable-region-focusable": { enabled: false } },
      resultTypes: ["violations"]
    }
  )
  return violations.flatMap(({ id, nodes }) =>
    nodes.map((node) => `${id}: ${node.html} ${node.failureSummary ?? ""}`)
  )
}
