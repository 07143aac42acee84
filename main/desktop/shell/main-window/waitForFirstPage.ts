import type { AppWindow } from "#desktop-shell"
import { waitAtMost } from "../../../base/waits/index.ts"

/** In the tray, the window may have none for long. */
const LONGEST_WAIT_MS = 10_000

/** For what would take the processor from the window's first page. Listens from now on. */
export function waitForFirstPage({ page }: Pick<AppWindow, "page">): () => Promise<unknown> {
  const firstPage = new Promise<void>((resolve) => {
    page.once("did-finish-load", resolve)
  })
  return () => waitAtMost(LONGEST_WAIT_MS, firstPage)
}
