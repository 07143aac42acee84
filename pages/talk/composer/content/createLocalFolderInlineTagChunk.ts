/*
 * Builds an inline tag chunk for a local folder, with the mention label as its visible text and
 * the path itself as its value, or gives null when the path fails the check.
 */
import {
  getLocalFolderMentionLabel,
  isLocalFolderDisplayPath
} from "#shared/helpers/local-folders/index.ts"
import type { ChunkOf } from "#shared/records/chat/index.ts"
import { CHIP_KINDS } from "./chipKinds.ts"

/** Null for a path that must not stand in a message. */
export function createLocalFolderInlineTagChunk(displayPath: string): ChunkOf<"inline_tag"> | null {
  if (!isLocalFolderDisplayPath(displayPath)) return null
  return {
    type: "inline_tag",
    contentType: "inline-option",
    label: getLocalFolderMentionLabel(displayPath),
    value: displayPath,
    description: "",
    iconName: "",
    iconSrc: "",
    subType: CHIP_KINDS.localFolder
  }
}
