/*
 * Prepares the page on which the bench measures how a text opens, either beside a chat or in the
 * bare editor. Both ways go through open, which removes the last opening, mounts a new root and
 * waits for the text to appear. The bench calls them by name on globalThis.
 */
import { useEffect, type ReactNode } from "react"
import { createRoot } from "react-dom/client"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { getSyntheticDraftCanva } from "#shared/records/chat/getSyntheticDraftCanva.ts"
import { SivoProvider } from "../../../base/design-system/index.ts"
import { EnglishTexts } from "../../../base/i18n/index.ts"
import { LateMarkdownEditor } from "../../../editors/markdown-editor/index.ts"
import { aClientEnv } from "../../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { useCanvaContext } from "../../open-canvas/index.ts"
import { ExampleChat } from "../examples/ExampleChat.tsx"
import "../../../base/design-system/styles.css"

let close = () => {}
let openings = 0

/** Settles when the text can be read. */
async function open(content: ReactNode): Promise<void> {
  // Unmounts the last opening first, so that a large text left on the page does not weigh on the
  // next measurement.
  close()
  const place = document.getElementById("root")!.appendChild(document.createElement("div"))
  place.style.height = "800px"
  const root = createRoot(place)
  close = () => {
    root.unmount()
    place.remove()
  }
  const themeStore = { subscribe: () => () => {}, get: () => "light" as const, set: () => {} }
  root.render(
    <EnglishTexts>
      <SivoProvider themeStore={themeStore}>{content}</SivoProvider>
    </EnglishTexts>
  )
  // Looks once per frame for a paragraph inside the text box. The content therefore needs one:
  // without it the loop would not end.
  while (!place.querySelector("[role=textbox] p")) await new Promise(requestAnimationFrame)
}

/** Beside a chat, as people open it. */
function openCanva(content: string): Promise<void> {
  // Another one each time: nothing of the last one may help.
  const chatId = `chat ${++openings}`
  const draft = getSyntheticDraftCanva(
    { type: "draft_canva", draftId: "report", content },
    { chatId }
  )
  // With version 0 the panel would treat it as still being written.
  const canva = { ...draft, version: 1 }
  // The answers must be in place before open renders the chat, which asks for them.
  answerService({
    "user.session": () => aSession(),
    "client.env": () => aClientEnv(),
    "canva.all": () => ({ items: [canva] })
  })
  return open(
    <ExampleChat chatId={chatId}>
      <Opened canva={canva} />
    </ExampleChat>
  )
}

function Opened({ canva }: { readonly canva: CanvasRecord }) {
  const { setOpenCanva } = useCanvaContext()
  useEffect(() => setOpenCanva(canva), [canva, setOpenCanva])
  return null
}

const openBareEditor = (content: string): Promise<void> =>
  open(<LateMarkdownEditor label="Report" content={content} />)

// canvas.bench.ts writes these names into a string that it evaluates here, so the type checker
// does not notice when one is renamed.
Object.assign(globalThis, { openCanva, openBareEditor })
