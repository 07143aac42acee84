/*
 * Mounts each example of each gallery section in both themes and fails with a list of what still
 * moves or what axe objects to. `problemsOfPage` looks at the whole document, so one example has
 * to be unmounted before the next is mounted.
 */
import axe from "axe-core"
import { beforeAll, expect, it } from "vitest"
import { cdp } from "vitest/browser"
import { gallerySections } from "./gallerySections.ts"
import { mount } from "./mount.tsx"

/** What shows a shortcut beside its command carries this mark; 3 to 1 is enough for it. */
const shortcuts = "[data-slot=shortcut]"
/** Out of reach while a menu or a dialog holds the focus, though its controls could take it. */
const behindOverlays = "[data-aria-hidden]"

beforeAll(async () => {
  await cdp().send("Emulation.setEmulatedMedia", {
    features: [{ name: "prefers-reduced-motion", value: "reduce" }]
  })
})

it.each([...gallerySections.keys()])(
  "%s: names, roles, contrast and reduced motion",
  async (name) => {
    const section = await gallerySections.get(name)!()
    // Collected first and asserted once, so that a failure names all the problems of a section.
    const problems: string[] = []
    for (const [title, example] of Object.entries(section.examples)) {
      const Example = typeof example === "function" ? example : example.Example
      for (const theme of ["light", "dark"] as const) {
        const unmount = await mount(<Example />, theme)
        const found = await problemsOfPage()
        problems.push(...found.map((problem) => `${title}, ${theme}: ${problem}`))
        unmount()
      }
    }
    expect(problems).toEqual([])
  },
  30_000
)

async function problemsOfPage(): Promise<string[]> {
  const moving = document.getAnimations().filter(isMoving)
  // axe's contrast option is set globally, so shortcuts are left out of the first run and checked
  // alone in a second, which must wait for the first. Without a shortcut that run is skipped, as
  // axe throws when an `include` matches nothing.
  return [
    ...moving.map(({ effect }) => `moves although motion is reduced: ${targetOf(effect)}`),
    ...(await axeProblems({ exclude: [shortcuts, behindOverlays] }, 4.5)),
    ...(document.querySelector(shortcuts) ? await axeProblems({ include: [shortcuts] }, 3) : [])
  ]
}

function isMoving({ effect }: Animation): boolean {
  // Without an effect this is NaN, which is not above 0.
  return Number(effect?.getComputedTiming().duration) > 0
}

function targetOf(effect: AnimationEffect | null): string {
  return effect instanceof KeyframeEffect ? (effect.target?.outerHTML ?? "") : ""
}

async function axeProblems(context: axe.ElementContext, contrast: number): Promise<string[]> {
  // Large text is held to the same ratio; by default axe would accept 3 for it.
  const contrastRatio = { normal: { expected: contrast }, large: { expected: contrast } }
  axe.configure({ checks: [{ id: "color-contrast", options: { contrastRatio } }] })
  const { violations } = await axe.run(context, {
    runOnly: ["wcag2a", "wcag2aa"],
    resultTypes: ["violations"]
  })
  return violations.flatMap(({ id, nodes }) =>
    nodes.map((node) => `${id}: ${node.html} ${node.failureSummary ?? ""}`)
  )
}
