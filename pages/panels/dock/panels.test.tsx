import { expect, it, onTestFinished, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
// Prepares the scripts, so that the page below opens at once.
import "../../base/design-system/gallery/Gallery.tsx"
import "./examples/modules.gallery.tsx"

/** Opens the gallery's page with a module in a dock, as a page of its own that can reload. */
async function openSession() {
  await page.viewport(1200, 700)
  for (const key of ["example-notes", "example-panels", "panel-visits"])
    localStorage.removeItem(key)
  const frame = document.body.appendChild(document.createElement("iframe"))
  frame.dataset.testid = "session"
  frame.style.cssText = "position: fixed; inset: 0; width: 1200px; height: 700px; border: 0"
  frame.src = "/panels/dock/fixtures/galleryPage.html?theme=light&section=modules&example=Panel"
  onTestFinished(() => frame.remove())
  const session = page.frameLocator(page.getByTestId("session"))
  const find = (selector: string) => [...(frame.contentDocument?.querySelectorAll(selector) ?? [])]
  const textareas = () => find("textarea") as HTMLTextAreaElement[]
  return {
    /** Pressed by mouse. */
    press: (name: string, index = 0) =>
      userEvent.click(session.getByRole("button", { name }).nth(index)),
    tab: (index: number) => session.getByRole("tab").nth(index),
    session,
    find,
    textareas,
    /** The texts of the notes that can be seen, the latest note last. */
    notes: () =>
      textareas().flatMap((note) =>
        note.checkVisibility({ visibilityProperty: true }) ? [note.value] : []
      ),
    reload: () => frame.contentWindow?.location.reload(),
    frame
  }
}

it("keeps panels where people put them, and what they were writing there", async () => {
  const { press, tab, session, find, textareas, notes, reload, frame } = await openSession()
  const focused = () => frame.contentDocument?.activeElement
  const groups = () => find("[role=tablist]").map((strip) => strip.children.length)

  await press("Notes")
  await vi.waitFor(() => expect(focused()).toBe(textareas()[0]), 5000)
  await userEvent.keyboard("Half a sen")
  const first = textareas()[0]!

  // A second one beside it, by keyboard alone.
  await press("New tab")
  await userEvent.keyboard("note{Enter}")
  await vi.waitFor(() => expect(focused()).toBe(textareas()[1]), 5000)
  await userEvent.keyboard("Another")
  const second = textareas()[1]!
  expect(groups()).toEqual([2])
  expect(notes()).toEqual(["Another"])

  // Its tab goes to the lower edge, which splits the pane, and then back into the strip above.
  const pane = session.getByRole("tabpanel").nth(0)
  await drag(tab(1), pane, { x: 200, y: 560 })
  await vi.waitFor(() => expect(groups()).toEqual([1, 1]))
  expect(notes()).toEqual(["Half a sen", "Another"])

  await press("Fill the page", 1)
  await vi.waitFor(() => expect(notes()).toEqual(["Another"]))
  await press("Show the page again")
  await press("Hide panels")
  await vi.waitFor(() => expect(notes()).toEqual([]))
  expect(focused()?.checkVisibility()).toBe(true)
  await press("Show panels")

  await drag(tab(1), tab(0), { x: 1, y: 10 })
  await vi.waitFor(() => expect(groups()).toEqual([2]))
  expect(textareas()).toEqual([first, second])
  expect(first.value).toBe("Half a sen")

  // Closing leaves the focus to the neighbour; the search finds what was closed.
  await userEvent.click(tab(0))
  await vi.waitFor(() => expect(focused()).toBe(second))
  await userEvent.keyboard("{Control>}{Alt>}w{/Alt}{/Control}")
  await vi.waitFor(() => expect(focused()).toBe(first))
  expect(groups()).toEqual([1])
  await press("New tab")
  await userEvent.keyboard("{ArrowDown}{ArrowDown}{Enter}")
  await vi.waitFor(() => expect(notes()).toEqual(["Another"]), 5000)

  await drag(tab(1), session.getByRole("tabpanel").nth(0), { x: 200, y: 560 })
  await vi.waitFor(() => expect(groups()).toEqual([1, 1]))
  reload()
  await vi.waitFor(() => expect(notes()).toEqual(["Half a sen", "Another"]), 20_000)
  expect(groups()).toEqual([1, 1])
}, 60_000)

type Locator = Parameters<typeof userEvent.click>[0]

/** In steps, as a hand moves: the first few are not yet a drag. */
async function drag(from: Locator, to: Locator, targetPosition: { x: number; y: number }) {
  const options = { targetPosition, steps: 8 }
  await userEvent.dragAndDrop(from, to, options)
}
