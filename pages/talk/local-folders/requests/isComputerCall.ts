import { FILES_LAYER_TOOL_NAMES } from "#shared/desktop/files-layer/fileTools.ts"
import type { ChunkOf, ContentChunk } from "#shared/records/chat/index.ts"

const names: ReadonlySet<string> = new Set(Object.values(FILES_LAYER_TOOL_NAMES))

/** Whether the assistant reads or changes something on this computer. */
export const isComputerCall = (chunk: ContentChunk): chunk is ChunkOf<"tool_call"> =>
  chunk.type === "tool_call" && names.has(chunk.name)
