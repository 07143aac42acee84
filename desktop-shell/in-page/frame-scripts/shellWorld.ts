import type { Report } from "../messages.ts"
import { frameHandOverEvent, type FrameMessage } from "./messages.ts"

declare const desktopShellReport: (json: string) => void

/** Joins the frame scripts of a document to the main process, where the page's scripts cannot reach. */
export default function start(): void {
  const { port1: main, port2: scripts } = new MessageChannel()
  main.addEventListener("message", ({ data }: MessageEvent<string>) => {
    const report: Report = { type: "message", message: JSON.parse(data) as FrameMessage }
    desktopShellReport(JSON.stringify(report))
  })
  main.start()
  document.dispatchEvent(new MessageEvent(frameHandOverEvent, { ports: [scripts] }))
  const post: (message: string) => void = main.postMessage.bind(main)
  const postToFrameScripts = (...message: FrameMessage) => post(JSON.stringify(message))
  Object.assign(globalThis, { postToFrameScripts })
}
