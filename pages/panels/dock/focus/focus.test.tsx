/*
 * Checks in a real browser where the focus goes when a tab closes slowly, how the keys move along
 * the strip, and that the open tab stays in sight. `openNotes` mounts a dock around a field of the
 * page's own and holds back the closing of "b" until `leave` is called. The focus tests use that
 * gap: they ask for the close, look at the focus or move it, and then let the tab go.
 */
import { useEffect } from "react"
import { expect, it, vi } from "vitest"
import { userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoProvider } from "../../../base/design-system/index.ts"
import { SivoKeybindingProvider } from "../../../base/keybindings/index.ts"
import { usePanelContext, type PanelContextValue } from "../dock/PanelContext.ts"
import { PanelDockProvider } from "../dock/PanelDockProvider.tsx"
import { usePanelActions } from "../dock/panelHooks.ts"
import { aContribution } from "../fixtures/aDock.ts"
import { findPanelTab } from "../layout/PanelState.ts"
import { PanelLayout } from "../view/PanelLayout.tsx"

const contributions = [
  aContribution("note", { render: ({ instanceId }) => <input aria-label={instanceId} /> })
]

/** Three notes in one strip, "b" in front. */
async function openNotes(dir: "ltr" | "rtl" = "ltr") {
  // Settled in the effect after the tabs are opened, so the code that awaits it finds them in the
  // store.
  const opened = Promise.withResolvers<PanelContextValue>()
  function OpenNotes() {
    const context = usePanelContext()
    const { openTab } = usePanelActions()
    useEffect(() => {
      // The second "b" adds no tab, since a kind and an instance id have at most one; it brings
      // "b" to the front and leaves the order a, b, c.
      for (const id of ["a", "b", "c", "b"]) openTab({ kind: "note", instanceId: id, title: id })
      opened.resolve(context)
    }, [context, openTab])
    return null
  }
  await mount(
    <SivoProvider
      dir={dir}
      themeStore={{ subscribe: () => () => {}, get: () => "light", set() {} }}
    >
      <SivoKeybindingProvider>
        <PanelDockProvider contributions={contributions} scopeId="notes" storageKey={null}>
          <OpenNotes />
          <div dir={dir} style={{ height: 300 }}>
            <PanelLayout>
              <input aria-label="page" />
            </PanelLayout>
          </div>
        </PanelDockProvider>
      </SivoKeybindingProvider>
    </SivoProvider>
  )
  const { store } = await opened.promise
  const leaving = Promise.withResolvers<void>()
  const front = findPanelTab(store.getSnapshot().state, "note", "b")!
  store.beforeClose(front.id, () => leaving.promise)
  return { leave: () => leaving.resolve() }
}

const focused = () => document.activeElement?.getAttribute("aria-label")
const field = (name: string) => document.querySelector<HTMLElement>(`input[aria-label=${name}]`)!
const tabs = () => [...document.querySelectorAll<HTMLElement>("[role=tab]")]
const closeFront = () => document.querySelector<HTMLElement>('[aria-label^="Close"]')!.click()

it("goes to the neighbour of a tab that took its time to close", async () => {
  const { leave } = await openNotes()
  field("b").focus()
  closeFront()
  // The close is still waiting, so the focus must not have moved yet.
  expect(focused()).toBe("b")
  leave()
  await vi.waitFor(() => expect(tabs()).toHaveLength(2))
  // "b" is at place 1 of a, b, c and in front, so the tabs after it are asked first: c, then a.
  expect(focused()).toBe("c")
})

it("stays where the user has put it meanwhile", async () => {
  const { leave } = await openNotes()
  field("b").focus()
  closeFront()
  // Focus outside the tab ends its lease, so the close that follows may not move it.
  field("page").focus()
  leave()
  await vi.waitFor(() => expect(tabs()).toHaveLength(2))
  expect(focused()).toBe("page")
})

// Right to left the strip is mirrored, and the left arrow leads to the next tab.
it.each([
  { dir: "ltr" as const, next: "{ArrowRight}" },
  { dir: "rtl" as const, next: "{ArrowLeft}" }
])("follows the arrow keys along the strip, $dir", async ({ dir, next }) => {
  await openNotes(dir)
  tabs()[1]!.focus()
  await userEvent.keyboard(next)
  expect(document.activeElement).toBe(tabs()[2])
  expect(tabs()[2]!.ariaSelected).toBe("true")
  // Home goes to "a" before the delete, because the closing of "b" is held back and this test
  // never lets it go.
  await userEvent.keyboard("{Home}{Delete}")
  await vi.waitFor(() => expect(tabs()).toHaveLength(2))
})

it("keeps the open tab in sight when the strip becomes narrower", async () => {
  await openNotes()
  const strip = document.querySelector<HTMLElement>("[role=tablist]")!
  // Two gaps of 200px spread the tabs over more than 400px, so the last one can fall out of sight.
  strip.style.gap = "200px"
  tabs()[2]!.click()
  const isInSight = () => {
    const [tab, box] = [tabs()[2]!, strip].map((element) => element.getBoundingClientRect())
    return tab!.left >= box!.left && tab!.right <= box!.right
  }
  await vi.waitFor(() => expect(isInSight()).toBe(true))
  strip.style.maxWidth = `${strip.clientWidth / 2}px`
  await vi.waitFor(() => expect(isInSight()).toBe(true))
})
