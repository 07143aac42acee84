import { getReactCanvasFolder, extractLanguage } from "../../canvas-records/index.ts"
import type {
  PingMessage,
  RenderedCanva,
  RendererMessage,
  RenderMessage,
  RenderProblem
} from "../messages.ts"
import { drawSvg } from "./drawSvg.ts"
import { PAGE_LINES_BEFORE, pageDocument, projectDocument } from "./program/programDocument.ts"
import type { ProjectCompiler } from "./project/compileProject.ts"
import { Stage } from "./Stage.ts"

// A page on a host of its own, in a frame of the app. It shows what a model has written. Programs run
// one frame further in, which has no origin, no storage and no way out.

/** A program may write anything into its errors. */
const MAX_MESSAGE_LENGTH = 1000

type MessagePart = "type" | "message" | "file" | "line" | "address" | "wish"

const stage = new Stage()
const libraries = Object.fromEntries(
  Object.entries(CANVAS_LIBRARIES).map(([name, path]) => [name, new URL(path, location.href).href])
)
let compiler: ProjectCompiler | null = null
let current: RenderMessage | null = null

/** Only the app can have this page in a frame. */
const tell = (message: RendererMessage): void => parent.postMessage(message, "*")

addEventListener("message", ({ source, data }: MessageEvent<unknown>) => {
  if (source === parent) hearApp(data as RenderMessage | PingMessage)
  else if (source !== null && source === stage.program) hearProgram(data)
})
tell({ type: "rendererReady" })

function hearApp(message: RenderMessage | PingMessage): void {
  if (message.type === "renderContent") {
    current = message
    void render(message)
  } else if (message.type === "ping") {
    // Who runs a program answers with it: the frame around it may well be alive alone.
    if (stage.program) stage.program.postMessage(message, "*")
    else tell({ type: "pong" })
  }
}

async function render(message: RenderMessage): Promise<void> {
  const drawn = await draw(message.data).catch((error: unknown): RenderProblem => {
    reportError(error)
    // The app waits for an answer before it sends the next version.
    return { kind: "error", message: String(error).slice(0, MAX_MESSAGE_LENGTH) }
  })
  if (message !== current) return
  if (!(drawn instanceof HTMLElement)) {
    stage.dropNext()
    tellProblem(drawn)
    return
  }
  stage.prepare(drawn)
  if (drawn instanceof HTMLIFrameElement) return
  stage.showNext()
  tellRendered()
}

/** What only some documents need comes with them. */
async function draw({
  type,
  content,
  folder
}: RenderedCanva): Promise<HTMLElement | RenderProblem> {
  const source = extractLanguage(content).content
  if (type === "text/html") return programFrame(pageDocument(source))
  if (type === "image/svg+xml") return drawSvg(source)
  if (type === "mermaid") return (await import("./drawDiagram.ts")).drawDiagram(source)
  if (type !== "react") return { kind: "unknown-type" }
  const { ProjectCompiler } = await import("./project/compileProject.ts")
  compiler ??= new ProjectCompiler(Object.keys(libraries))
  const project = getReactCanvasFolder({ content: source, folder })
  const scripts = compiler.compile(project)
  if ("kind" in scripts) return scripts
  return programFrame(projectDocument({ scripts, entryPoint: project.entryPoint, libraries }))
}

function programFrame(document: string): HTMLIFrameElement {
  // oxlint-disable-next-line react/iframe-missing-sandbox -- it gets one in the next line
  const frame = window.document.createElement("iframe")
  // Forms reach nobody, as the page's policy has it; without the right to have any, none would work.
  frame.setAttribute("sandbox", "allow-scripts allow-forms")
  frame.srcdoc = document
  return frame
}

/** What says to be a `ProgramMessage` may be the program's own invention. */
function hearProgram(data: unknown): void {
  if (typeof data !== "object" || data === null) return
  const { type, message, file, line, address, wish }: { [Name in MessagePart]?: unknown } = data
  if (type === "programDrawn") {
    stage.showNext()
    tellRendered()
  } else if (type === "programFailed") {
    const isPage = typeof file !== "string"
    tellProblem({
      kind: "error",
      message: typeof message === "string" ? message.slice(0, MAX_MESSAGE_LENGTH) : "",
      ...(!isPage && { file: file.slice(0, MAX_MESSAGE_LENGTH) }),
      ...(typeof line === "number" && { line: isPage ? line - PAGE_LINES_BEFORE : line })
    })
  } else if (type === "linkPressed" && typeof address === "string") {
    tell({ type: "linkPressed", address })
  } else if (type === "wishRefused" && (wish === "question" || wish === "file")) {
    tell({ type: "wishRefused", wish })
  } else if (type === "pong") tell({ type: "pong" })
}

const tellRendered = (): void => {
  if (current) tell({ type: "contentRendered", requestId: current.requestId })
}

const tellProblem = (problem: RenderProblem): void => {
  if (current) tell({ type: "contentFailed", requestId: current.requestId, problem })
}
