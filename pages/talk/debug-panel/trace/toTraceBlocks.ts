import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { parseJson } from "#shared/helpers/values/parseJson.ts"
import { splitMarkdownSections } from "./splitMarkdownSections.ts"

/** One part of a request that can be heavy. */
export interface TraceBlock {
  readonly title: string
  /** Who says it, or what it is. */
  readonly kind: string
  readonly text: string
  readonly isMarkdown: boolean
  /** Which message it is a part of. */
  readonly message?: number
}

type Values = Readonly<Record<string, unknown>>

/** A request to a model as a reader looks at it: message by message, then its tools and all else. */
export function toTraceBlocks({
  messages,
  tools,
  ...configuration
}: Values): readonly TraceBlock[] {
  return [
    ...(Array.isArray(messages) ? messages : [messages]).flatMap((value: unknown, message) =>
      toMessageBlocks(value).map((block) => Object.assign(block, { message }))
    ),
    ...(Array.isArray(tools) ? tools : []).map((tool: unknown) =>
      toValueBlock(readToolName(tool), "tool", tool)
    ),
    ...(Object.keys(configuration).length > 0
      ? [toValueBlock("Request configuration", "configuration", configuration)]
      : [])
  ]
}

function toMessageBlocks(message: unknown): readonly TraceBlock[] {
  if (message === undefined) return []
  if (!isRecord(message) || typeof message["role"] !== "string")
    return [toValueBlock("Message", "unknown", message)]
  const { role, content, ...others } = message as Values & { readonly role: string }
  const parts = Array.isArray(content) ? content : [content]
  return [
    ...parts.flatMap((part) => toPartBlocks(role, part)),
    ...(Object.keys(others).length > 0 ? [toValueBlock("More of the message", role, others)] : [])
  ]
}

function toPartBlocks(role: string, part: unknown): readonly TraceBlock[] {
  if (part === undefined || part === null) return []
  if (typeof part === "string") return toTextBlocks(role, part)
  if (isRecord(part)) {
    if (typeof part["text"] === "string") return toTextBlocks(role, part["text"])
    if (typeof part["thinking"] === "string")
      return [{ title: "Thinking", kind: role, text: part["thinking"], isMarkdown: true }]
  }
  const type = isRecord(part) && typeof part["type"] === "string" ? part["type"] : "Part"
  return [toValueBlock(type, role, part)]
}

/** Instructions are long, and have headings. */
function toTextBlocks(role: string, text: string): readonly TraceBlock[] {
  if (role === "system")
    return splitMarkdownSections(text).map(({ title, content }) => ({
      title,
      kind: role,
      text: content,
      isMarkdown: true
    }))
  const [firstLine = ""] = text.trim().split("\n")
  return [{ title: firstLine.slice(0, 80), kind: role, ...formatStringDebugBody(text) }]
}

/** Text that is JSON is easier to read as such. */
export function formatStringDebugBody(body: string): Pick<TraceBlock, "text" | "isMarkdown"> {
  const value = parseJson(body)
  if (typeof value === "object" && value !== null)
    return { text: JSON.stringify(value, null, 2), isMarkdown: false }
  return { text: typeof value === "string" ? value : body, isMarkdown: true }
}

const toValueBlock = (title: string, kind: string, value: unknown): TraceBlock => ({
  title,
  kind,
  text: JSON.stringify(value, withoutFiles, 2),
  isMarkdown: false
})

/** Pictures are no text: nobody reads them, and to count them would take seconds. */
const withoutFiles = (_key: string, value: unknown): unknown =>
  typeof value === "string" && isFile(value) ? `(a file of ${value.length} characters)` : value

const isFile = (text: string): boolean =>
  text.startsWith("data:") || (text.length > 1000 && /^[\w+/=-]+$/.test(text))

function readToolName(tool: unknown): string {
  const source = isRecord(tool) && isRecord(tool["function"]) ? tool["function"] : tool
  return isRecord(source) && typeof source["name"] === "string" ? source["name"] : "Tool"
}
