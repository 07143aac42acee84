import { flushSync } from "react-dom"
import { createRoot } from "react-dom/client"
import { ipc } from "../../../base/rpc/index.ts"
import type { SkillFormValues } from "../files/SkillFormValues.ts"
import { PrintedSkill } from "./PrintedSkill.tsx"
import "./printedSkill.css"

/**
 * The address of a PDF with a skill's instructions. The browser prints them: it knows all scripts, and
 * has a font for each. Whoever asks gives the address back.
 */
export async function renderSkillPdf(
  skill: Pick<SkillFormValues, "title" | "description" | "body">
): Promise<string> {
  const paper = document.createElement("div")
  paper.className = "printed-skill"
  paper.dataset["theme"] = "light"
  document.body.append(paper)
  const root = createRoot(paper)
  try {
    flushSync(() => root.render(<PrintedSkill {...skill} />))
    await document.fonts.ready
    const result = await ipc.command("pagePrinting.printToPdf")
    if (!result.ok) throw new Error("The page was not printed")
    const bytes = Uint8Array.from(atob(result.value), (character) => character.charCodeAt(0))
    return URL.createObjectURL(new Blob([bytes], { type: "application/pdf" }))
  } finally {
    root.unmount()
    paper.remove()
  }
}
