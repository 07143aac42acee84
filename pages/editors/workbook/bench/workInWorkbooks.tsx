import { createRoot, type Root } from "react-dom/client"
import { SivoProvider } from "../../../base/design-system/index.ts"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { updateSpreadsheetWorkbookBase64 } from "../../../documents/canvas-records/index.ts"
import type { SpreadsheetSaving } from "../index.ts"
import { CanvaSpreadsheetViewer } from "../viewer/CanvaSpreadsheetViewer.tsx"
import "../../../base/design-system/styles.css"

const themeStore = { subscribe: () => () => {}, get: () => "light" as const, set: () => {} }
const place = document.getElementById("root")!
const createSaving = (workbookBase64: string): SpreadsheetSaving => ({
  place: crypto.randomUUID(),
  show: () => () => {},
  readLeft: async () => ({ workbookBase64, edits: null }),
  keep() {},
  persist: async () => null,
  onPendingEdits() {}
})
let root: Root | undefined

/** Settles when the cells are drawn. */
async function openWorkbook(workbookBase64: string): Promise<void> {
  // React allows a container one root at a time, and the wait below would otherwise find the old
  // viewer already drawn.
  root?.unmount()
  const folder = updateSpreadsheetWorkbookBase64({
    folder: { kind: "spreadsheet", entryPoint: "a.xlsx", files: {} },
    workbookBase64
  })
  const file = { name: "Bench", canvaId: crypto.randomUUID(), canvaVersion: 1, folder }
  root = createRoot(place)
  root.render(
    <EnglishTexts>
      <SivoProvider themeStore={themeStore}>
        <CanvaSpreadsheetViewer
          file={file}
          saving={createSaving(workbookBase64)}
          onOpenLink={() => {}}
          comments={null}
          showToasts
          otherWays={null}
        />
      </SivoProvider>
    </EnglishTexts>
  )
  // Looks once per frame, so the page must be visible: browsers pause these callbacks in hidden
  // tabs.
  while (!place.querySelector("[aria-busy=false]")) await new Promise(requestAnimationFrame)
}

/** Gives the function that tells how long the thread was held at most since then, in milliseconds. */
function watchThread(): () => number {
  const { port1, port2 } = new MessageChannel()
  let longest = 0
  let last = performance.now()
  port1.addEventListener("message", () => {
    const now = performance.now()
    // Each arrival sends the next message, so a long gap means that other work held the thread.
    // Arrivals after 1 and 61 ms give 60.
    longest = Math.max(longest, now - last)
    last = now
    port2.postMessage(null)
  })
  // Listeners added with addEventListener get nothing until the port is started.
  port1.start()
  port2.postMessage(null)
  return () => {
    port1.close()
    return longest
  }
}

Object.assign(globalThis, { openWorkbook, watchThread })
