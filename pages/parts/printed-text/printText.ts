import { base64ToBytes } from "../../base/desktop-api/index.ts"
import { ipc } from "../../base/rpc/index.ts"
import { writePaper, type WrittenText } from "./writePaper.tsx"

/**
 * A PDF of a text in markdown. The browser prints it: it knows all scripts, and has a font for each. It does
 * so in another process, for seconds where a text is long.
 */
export async function printText(text: WrittenText, signal?: AbortSignal): Promise<Blob> {
  const html = await writePaper(text, signal)
  signal?.throwIfAborted()
  const id = crypto.randomUUID()
  const cancel = () => void ipc.command("pagePrinting.cancel", { id }).catch(() => {})
  signal?.addEventListener("abort", cancel)
  try {
    const result = await ipc.command("pagePrinting.printToPdf", { id, html })
    signal?.throwIfAborted()
    if (!result.ok || result.value === null) throw new Error("The text was not printed")
    return new Blob([base64ToBytes(result.value)], { type: "application/pdf" })
  } finally {
    signal?.removeEventListener("abort", cancel)
  }
}
