import type { ChunkOf } from "#shared/records/chat/index.ts"
import { isObject } from "#shared/records/tool-calls/index.ts"

/** Marks what the code meant for the user, among the files that it left behind. */
const EMITTED_PREFIX = "__emitted_"

export const getCodeToolCallEmittedFiles = (publicResult: unknown): readonly EmittedFile[] =>
  Array.isArray(publicResult) ? publicResult.filter(isEmittedFile) : []

type EmittedFile = ChunkOf<"file_url">

const isEmittedFile = (chunk: unknown): chunk is EmittedFile =>
  isObject(chunk) &&
  chunk["type"] === "file_url" &&
  typeof chunk["fileName"] === "string" &&
  chunk["fileName"].startsWith(EMITTED_PREFIX)
