import { expect, it } from "vitest"
import type { SubscriptionSnapshot } from "#shared/desktop/rpc/index.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import {
  InitialClientRenderProvider,
  useIsInitialClientRender
} from "./InitialClientRenderProvider.tsx"
import { LinkUrlPreview } from "./LinkUrlPreview.tsx"
import { showThemeChanges } from "./showThemeChanges.ts"

const isDark = () => document.documentElement.classList.contains("dark")
const text = () => document.body.innerText

it("keeps a small page in the theme of all windows until it is told to stop", () => {
  let snapshot: SubscriptionSnapshot<string> = { status: "ready", value: "dark", stale: false }
  const listeners = new Set<() => void>()
  const store = {
    getSnapshot: () => snapshot,
    subscribe: (listener: () => void) => {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    }
  }
  const stop = showThemeChanges({ subscription: () => store } as never)
  const change = (value: string) => {
    snapshot = { status: "ready", value, stale: false }
    for (const listener of listeners) listener()
    return isDark()
  }
  expect([isDark(), change("light"), change("dark"), change("dark")]).toEqual([
    true,
    false,
    true,
    true
  ])
  stop()
  expect(change("light")).toBe(true)
  document.documentElement.classList.remove("dark")
})

it("tells the first painting from all later ones", async () => {
  const seen: boolean[] = []
  function Page() {
    seen.push(useIsInitialClientRender())
    return null
  }
  await mount(
    <InitialClientRenderProvider>
      <Page />
    </InitialClientRenderProvider>
  )
  await expect.poll(() => [seen[0], seen.at(-1)]).toEqual([true, false])
})

it("says where a link out of the app leads, and nothing of the app's own pages", async () => {
  await mount(
    <>
      <LinkUrlPreview />
      <a href="https://harbour.example/tides?day=1">Tides</a>
      <a href="/work">Work</a>
    </>
  )
  const [outer, own] = document.querySelectorAll("a")
  outer!.focus()
  await expect.poll(text).toContain("https://harbour.example/tides?day=1")
  own!.focus()
  await expect.poll(text).not.toContain("harbour.example")
})
