import { PROJECT_PREFIX } from "../project/projectPrefix.ts"
import { findFailedLine } from "./findFailedLine.ts"
import { layMemoryOverStorage } from "./layMemoryOverStorage.ts"
import type { ProgramMessage, ProjectProgram } from "./ProgramMessage.ts"

// The first script of each program's frame. It knows its program from the element before it; a page
// has none, and follows by itself. It runs from here to the end, so constants stand before their first use.

/** Browsers refuse longer ones. */
const MAX_ADDRESS_LENGTH = 1_000_000
const tell = (message: ProgramMessage): void => parent.postMessage(message, "*")
const tellRefusal = (wish: "question" | "file"): void => tell({ type: "wishRefused", wish })
/** The paths of a project's files by the names and addresses of their scripts. */
const paths = new Map<string, string>()
let hasFailed = false

/** The first failure tells most; a broken program may have thousands. */
function tellFailure(
  error: unknown,
  place?: { readonly url: string; readonly line: number }
): void {
  if (hasFailed) return
  hasFailed = true
  const message = error instanceof Error ? `${error.name}: ${error.message}` : String(error)
  const stack = error instanceof Error ? error.stack : undefined
  tell({
    type: "programFailed",
    message: message.replaceAll(PROJECT_PREFIX, ""),
    ...findFailedLine(stack, paths, place)
  })
}

layMemoryOverStorage()
// Calls to other browsers go past the policy. The shell takes them from all frames of others, but where
// this one has a process of its own it may begin before that.
for (const name of ["RTCPeerConnection", "webkitRTCPeerConnection"]) {
  Reflect.deleteProperty(window, name)
}

const listeners: { [Name in keyof WindowEventMap]?: (event: WindowEventMap[Name]) => void } = {
  error({ error, message, filename, lineno }) {
    // Charts that fit themselves into their place cause it, and nothing is wrong.
    if (message.startsWith("ResizeObserver loop")) return
    tellFailure(error ?? message, { url: filename, line: lineno })
  },
  unhandledrejection: ({ reason }) => tellFailure(reason),
  message({ source, data }) {
    if (source === parent && data?.type === "ping") tell({ type: "pong" })
  },
  // A link to a place of the page would lead to that place of the renderer, any other to an error. Those
  // that lead out are opened by the app, after its own question.
  click(event) {
    const link = (event.target as Element | null)?.closest?.("a[href], area[href]")
    if (!link || event.defaultPrevented) return
    event.preventDefault()
    const address = link.getAttribute("href") ?? ""
    if (link.hasAttribute("download")) tellRefusal("file")
    else if (address.startsWith("#")) location.hash = address
    else tell({ type: "linkPressed", address })
  },
  // The policy stops forms from being sent, but an error would stand in the program's place.
  submit: (event) => event.preventDefault()
}
/** Who listens already is not added again. */
const listen = (): void => {
  for (const [name, hear] of Object.entries(listeners))
    addEventListener(name, hear as EventListener)
}
listen()
// A page that writes itself anew loses all its listeners.
for (const name of ["open", "write", "writeln"] as const) {
  const write = document[name] as (...texts: unknown[]) => unknown
  Object.defineProperty(document, name, {
    value(...texts: unknown[]) {
      const result = write.apply(document, texts)
      listen()
      return result
    }
  })
}
HTMLFormElement.prototype.submit = () => {}

for (const [name, answer] of [
  ["alert", undefined],
  ["confirm", false],
  ["prompt", null]
] as const) {
  Object.defineProperty(window, name, {
    configurable: true,
    value() {
      tellRefusal("question")
      return answer
    }
  })
}
// Most programs save by a link that stands nowhere in their page.
HTMLAnchorElement.prototype.click = function () {
  if (this.hasAttribute("download") && !this.isConnected) tellRefusal("file")
  else HTMLElement.prototype.click.call(this)
}

const start = document.currentScript
const program = start?.previousElementSibling
start?.remove()
if (program?.id === "program") {
  program.remove()
  startProject(JSON.parse(program.textContent) as ProjectProgram)
} else {
  addEventListener("DOMContentLoaded", () => void tellDrawn())
}

function startProject({ scripts, entryPoint, libraries }: ProjectProgram): void {
  const imports: Record<string, string> = { ...libraries }
  for (const [path, script] of scripts) {
    const name = PROJECT_PREFIX + encodeURI(path.toWellFormed())
    const address = toAddress(`${script}\n//# sourceURL=${name}`)
    paths.set(name, path).set(address, path)
    imports[PROJECT_PREFIX + path] = address
  }
  const map = document.createElement("script")
  map.type = "importmap"
  map.textContent = JSON.stringify({ imports })
  document.head.append(map)
  // Only an error of a whole script names the file that imports what isn't there.
  const entry = document.createElement("script")
  entry.type = "module"
  entry.textContent = `import "@tailwindcss/browser"
import * as entry from ${JSON.stringify(PROJECT_PREFIX + entryPoint)}
dispatchEvent(new CustomEvent("projectstart", { detail: entry }))`
  addEventListener("projectstart", (event) => void drawEntry(event), { once: true })
  document.body.append(entry)
}

/** A script that stands in its address comes at once; a blob is asked for in another process. */
function toAddress(script: string): string {
  const address = `data:text/javascript,${encodeURIComponent(script.toWellFormed())}`
  if (address.length <= MAX_ADDRESS_LENGTH) return address
  return URL.createObjectURL(new Blob([script], { type: "text/javascript" }))
}

const load = (name: string): Promise<any> => import(/* @vite-ignore */ name)

/** Most entries draw by themselves. Small ones only say what there is to draw. */
async function drawEntry(event: Event): Promise<void> {
  const { default: component } = (event as CustomEvent<{ readonly default?: unknown }>).detail
  if (component) {
    const [{ createRoot }, { createElement }] = await Promise.all([
      load("react-dom/client"),
      load("react")
    ])
    createRoot(document.getElementById("root")).render(createElement(component))
  }
  void tellDrawn()
}

async function tellDrawn(): Promise<void> {
  // Out of sight there are no frames, and nobody who would see the difference.
  const frames = new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)))
  const limit = new Promise((done) => setTimeout(done, 300))
  await Promise.race([frames, limit])
  const isBlank = document.getElementById("root")?.childElementCount === 0
  // What was there before says more than white paper.
  if (!hasFailed || !isBlank) tell({ type: "programDrawn" })
}
