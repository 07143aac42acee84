import { isWhitelistedUrl } from "#shared/desktop/links/index.ts"
import { parseJson } from "#shared/helpers/values/parseJson.ts"
import type { ChunkOf } from "#shared/records/chat/index.ts"
import { isObject, parseToolCallError } from "#shared/records/tool-calls/index.ts"
import { getCodeToolCallEmittedFiles } from "./getCodeToolCallEmittedFiles.ts"

/** What a tool has answered, as its details show it. */
export type ToolCallResponse =
  | { readonly kind: "json"; readonly json: unknown; readonly isError: boolean }
  | { readonly kind: "error"; readonly message: string; readonly code?: string | undefined }

export function getToolCallResponse(result: unknown, isFailed: boolean): ToolCallResponse {
  if (isFailed && typeof result === "string" && result.trim()) {
    const error = parseToolCallError(result)
    return error.kind === "json"
      ? { kind: "json", json: error.json, isError: true }
      : { kind: "error", message: error.message, ...(error.code && { code: error.code }) }
  }
  return { kind: "json", json: getPublicResultJSON(result), isError: false }
}

export function hasToolCallResponse(response: ToolCallResponse): boolean {
  return response.kind === "error" || hasContent(response.json)
}

/** Whether there is anything to see in a value that a tool got or gave. */
export function hasContent(json: unknown): boolean {
  if (isObject(json)) return Object.keys(json).length > 0
  return json !== undefined && json !== null && json !== ""
}

/** JSON in texts becomes its value. */
export function getPublicResultJSON(result: unknown): unknown {
  const { output, structuredResult } = partitionResult(result)
  const value = output === undefined ? undefined : (parseJson(output) ?? output)
  if (structuredResult === undefined) return value ?? null
  return value === undefined ? structuredResult : { output: value, result: structuredResult }
}

export interface ResultPicture {
  /** An address, which may hold the picture itself. */
  readonly src: string
}

/** Takes the pictures out of what a connector's tool or a program has answered: as text they say nothing. */
export function separatePictures(result: unknown): {
  readonly pictures: readonly ResultPicture[]
  readonly others: unknown
} {
  if (!Array.isArray(result)) return { pictures: [], others: result }
  const drawn = new Map<unknown, string | undefined>(
    getCodeToolCallEmittedFiles(result).map((file) => [file, getPictureUrl(file)])
  )
  const sources = result.map((chunk: unknown) =>
    isPicture(chunk) ? `data:${chunk.mimeType};base64,${chunk.data}` : drawn.get(chunk)
  )
  const pictures = sources.flatMap((src) => (src === undefined ? [] : [{ src }]))
  const others = result.filter((_chunk: unknown, index) => sources[index] === undefined)
  if (pictures.length === 0) return { pictures, others: result }
  return { pictures, others: others.length > 0 ? others : undefined }
}

/** Other sites must not learn who looks at a result. */
const getPictureUrl = ({ mimeType, url }: ChunkOf<"file_url">): string | undefined =>
  mimeType?.startsWith("image/") && url && isWhitelistedUrl(url) ? url : undefined

const isPicture = (chunk: unknown): chunk is { readonly mimeType: string; readonly data: string } =>
  isObject(chunk) &&
  chunk["type"] === "image" &&
  typeof chunk["data"] === "string" &&
  typeof chunk["mimeType"] === "string" &&
  /^image\/[\w.+-]+$/.test(chunk["mimeType"])

export interface PartitionedResult {
  readonly output?: string
  readonly structuredResult?: unknown
}

/** A tool may answer with text, with a value, or with pieces of both. */
export function partitionResult(result: unknown): PartitionedResult {
  if (typeof result === "string") return { output: result }
  if (result === null || result === undefined) return {}
  if (!Array.isArray(result)) return { structuredResult: result }
  const texts = result.flatMap((chunk: unknown) => (isTextChunk(chunk) ? [chunk.text] : []))
  const others = result.filter((chunk: unknown) => !isTextChunk(chunk))
  return {
    ...(texts.length > 0 && { output: texts.join("\n") }),
    ...(others.length > 0 && { structuredResult: others })
  }
}

const isTextChunk = (chunk: unknown): chunk is { readonly text: string } =>
  isObject(chunk) && chunk["type"] === "text" && typeof chunk["text"] === "string"
