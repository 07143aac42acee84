import type { ChunkOf } from "#shared/records/chat/index.ts"
import { parseKnowledgeBaseLinkHrefForRoot } from "../../../../parts/knowledge/index.ts"
import { CHIP_KINDS } from "../../../../talk/composer/index.ts"

/** Each meeting has a folder there, named after it. */
const MEETING_NOTES_ROOT_SEGMENTS = ["knowledge", "meetings"]
const MEETING_NOTES_MEETING_FILE_NAME = "MEETING.md"

/** The whole path of a meeting's notes. Null for any other document. */
export function parseMeetingMentionTarget(target: string): string | null {
  const rootSegments = MEETING_NOTES_ROOT_SEGMENTS
  const link = parseKnowledgeBaseLinkHrefForRoot({ href: target, rootSegments })
  const [, fileName, ...more] = link?.relativePath.split("/") ?? []
  return link && fileName === MEETING_NOTES_MEETING_FILE_NAME && more.length === 0
    ? link.path
    : null
}

/** Names a meeting in a prompt. Null for what is none. */
export function createMeetingInlineTagChunk({
  description,
  label,
  target
}: {
  readonly description: string
  readonly label: string
  readonly target: string
}): ChunkOf<"inline_tag"> | null {
  const value = parseMeetingMentionTarget(target)
  if (value === null) return null
  return {
    type: "inline_tag",
    contentType: "inline-option",
    subType: CHIP_KINDS.meeting,
    label,
    description,
    iconName: "",
    iconSrc: "",
    value
  }
}
