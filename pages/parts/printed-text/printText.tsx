/*
 * Draws a text into an element at the end of the current page, has that page printed through ipc,
 * and wraps the base64 answer in a PDF blob. The element stays in the page until the answer is
 * there, and goes on failure too.
 */
import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { base64ToBytes } from "../../base/desktop-api/index.ts"
import { ipc } from "../../base/rpc/index.ts"
import { drawDiagrams } from "../../documents/canvas-export/index.ts"
import { PrintedText, type PrintedTextProps } from "./PrintedText.tsx"
import "./printedText.css"

/**
 * A PDF of a text in markdown. The browser prints it: it knows all scripts, and has a font for each.
 */
export async function printText(text: PrintedTextProps): Promise<Blob> {
  const diagrams = await drawDiagrams(text.body)
  const paper = document.createElement("div")
  paper.className = "printed-text"
  paper.dataset["theme"] = "light"
  document.body.append(paper)
  const root = createRoot(paper)
  try {
    // Drawn at once, since the next line looks for the pictures in the finished markup.
    flushSync(() => root.render(<PrintedText {...text} diagrams={diagrams} />))
    await Promise.all(Array.from(paper.querySelectorAll("img"), (image) => image.decode()))
    // Fonts may begin to load only when text needs them, so this comes after drawing.
    await document.fonts.ready
    const result = await ipc.command("pagePrinting.printToPdf")
    if (!result.ok) throw new Error("The page was not printed")
    return new Blob([base64ToBytes(result.value)], { type: "application/pdf" })
  } finally {
    root.unmount()
    paper.remove()
  }
}
