import { createRoot } from "react-dom/client"
import { expect, it, onTestFinished, vi } from "vitest"
import { defineLocalSyncedStore } from "#shared/desktop/synced-store/index.ts"
import { bytesToBase64 } from "./bytesToBase64.ts"
import { useDesktop } from "./useDesktop.ts"
import { useLocalSyncedStore } from "./useLocalSyncedStore.ts"

const counter = defineLocalSyncedStore({
  key: "counter",
  scopeKey: (room: string) => room,
  defaultValue: 0,
  isValue: (stored) => typeof stored === "number"
})

function Counter({ room }: { readonly room: string }) {
  const { desktopApi } = useDesktop()
  const { value, isHydrated, setItem } = useLocalSyncedStore(counter, room)
  return (
    <button type="button" onClick={() => setItem((count) => count + 1)}>
      {`${room} ${value} ${isHydrated} ${desktopApi === null}`}
    </button>
  )
}

it("draws without a desktop, and keeps what the user changes", async () => {
  const container = document.body.appendChild(document.createElement("div"))
  const root = createRoot(container)
  onTestFinished(() => root.unmount())
  root.render([
    <Counter key={1} room="a" />,
    <Counter key={2} room="a" />,
    <Counter key={3} room="b" />
  ])
  const shows = (...texts: string[]) =>
    vi.waitFor(() =>
      expect(Array.from(container.children, ({ textContent }) => textContent)).toEqual(texts)
    )
  await shows("a 0 true true", "a 0 true true", "b 0 true true")
  container.querySelector("button")?.click()
  container.querySelector("button")?.click()
  await shows("a 2 true true", "a 2 true true", "b 0 true true")
})

it.each([
  { means: "the browser's own means", own: {} },
  { means: "letters one by one", own: { toBase64: undefined } }
])("writes bytes as Base64 by $means", ({ own }) => {
  const bytes = Object.assign(new Uint8Array(100_000).fill(255), own)
  expect(bytesToBase64(bytes)).toBe(`${"/".repeat(133_333)}w==`)
})
