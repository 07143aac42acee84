import { z } from "zod"
import { isPasteKey } from "#shared/desktop/modules/browser/isPasteKey.ts"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import type { PermissionRequest } from "#shared/service/code/callbacks.ts"

/** What an agent does with a tool of this app, as far as a sentence has to know it. */
export interface DesktopCall {
  /** Among the texts "steps". */
  readonly kind: DesktopCallKind
  /** The website that it is about, such as "localhost:4000". Null where it is about none. */
  readonly site: string | null
  /** What the agent types or presses, and what the page calls the element. Empty where there is none. */
  readonly words: Readonly<Record<"text" | "name", string>>
  /** What a sentence has no room for. */
  readonly exact: string | null
}

export type DesktopCallKind =
  | "open"
  | "back"
  | "forward"
  | "reload"
  | "read"
  | "snapshot"
  | "scroll"
  | "click"
  | "fill"
  | "fill_long"
  | "press"
  /** It takes what the user has copied, wherever that was. */
  | "paste"
  | "open_terminal"
  | "open_file"
  | "open_tab"
  | "list_tabs"
  | "focus_tab"
  | "close_tab"
  | "move_tab"
  | "set_workbench"

/** In characters. A longer text stands below the sentence. */
const longestText = 60

const callDetail = z.object({
  site: z.string().optional(),
  input: z
    .object({
      url: z.string(),
      action: z.enum(["goto", "back", "forward", "reload"]),
      text: z.string(),
      key: z.string(),
      kind: z.string(),
      input: z.object({ url: z.string(), path: z.string(), prefill: z.string() }).partial()
    })
    .partial()
})

/** Null for tools of others. The `summary` is what the page calls the element, or else the tool's name. */
export function readDesktopCall({
  toolName,
  display: { summary },
  detail
}: Pick<PermissionRequest["effect"], "toolName" | "display" | "detail">): DesktopCall | null {
  const read = callDetail.safeParse(detail).data
  if (!read) return null
  const { site, input } = read
  const name = summary === toolName ? "" : showHiddenCharacters(summary, "line")
  const say = (
    kind: DesktopCallKind,
    { text = "", ...more }: Partial<DesktopCall> & { readonly text?: string } = {}
  ): DesktopCall => ({
    kind,
    site: hostOf(site),
    words: { text: showHiddenCharacters(text, "line"), name },
    exact: null,
    ...more
  })
  const open = (address = "") => say("open", { site: hostOf(address), exact: address })

  switch (toolName) {
    case "browser.navigate":
      return input.action && input.action !== "goto" ? say(input.action) : open(input.url)
    case "browser.read":
    case "browser.snapshot":
    case "browser.scroll":
    case "browser.click":
      return say(toolName.slice("browser.".length) as DesktopCallKind)
    case "browser.fill": {
      const { text = "" } = input
      const isLong = text.length > longestText || text.includes("\n")
      return isLong ? say("fill_long", { exact: text }) : say("fill", { text })
    }
    case "browser.press": {
      const { key = "" } = input
      return isPasteKey(key) ? say("paste") : say("press", { text: key })
    }
    case "desktop-panels.open_tab": {
      const { url, path, prefill = null } = input.input ?? {}
      if (input.kind === "browser") return open(url)
      if (input.kind === "terminal") return say("open_terminal", { exact: prefill })
      return path === undefined ? say("open_tab") : say("open_file", { exact: path })
    }
    case "desktop-panels.list_tabs":
    case "desktop-panels.focus_tab":
    case "desktop-panels.close_tab":
    case "desktop-panels.move_tab":
    case "desktop-panels.set_workbench":
      return say(toolName.slice("desktop-panels.".length) as DesktopCallKind)
    default:
      return null
  }
}

const hostOf = (address: string | undefined): string | null =>
  URL.parse(address ?? "")?.host || null

/** Among the texts "questions": some say more where there is more to say. */
export function questionKeyOf({ kind, words, exact }: DesktopCall) {
  if ((kind === "click" || kind === "fill") && !words.name) return `${kind}_unnamed` as const
  return kind === "open_terminal" && exact !== null ? "open_terminal_with" : kind
}
