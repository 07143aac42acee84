/*
 * Merges neighbouring parts of one type in two steps: runs are gathered in order, then each run of
 * two or more becomes one part with the other fields of its first member, such as its id. The
 * parts passed in are not changed.
 */
import { createKeepSame } from "./keepSame.ts"
import type { MessagePart } from "./MessagePart.ts"

const keepSame = createKeepSame()

/** Makes one part of neighbours that are read as one. */
export function joinNeighbours(parts: readonly MessagePart[]): readonly MessagePart[] {
  const groups: [MessagePart, ...MessagePart[]][] = []
  for (const part of parts) {
    const last = groups.at(-1)
    if (last && last[0].type === part.type && canJoin(part)) last.push(part)
    else groups.push([part])
  }
  // A lone part goes through as the same object. A merged one is built anew on each call, so
  // keepSame, keyed by the run's first part, gives back the earlier object while text or list
  // items are equal.
  return groups.map((group) => (group.length === 1 ? group[0] : keepSame(group[0], join(group))))
}

function canJoin({ type }: MessagePart): boolean {
  return (
    type === "text" ||
    type === "working_step" ||
    type === "tool_call_confirmation_step" ||
    type === "files"
  )
}

function join(group: readonly [MessagePart, ...MessagePart[]]): MessagePart {
  const [first] = group
  switch (first.type) {
    case "text":
      return { ...first, text: group.map((part) => (part as typeof first).text).join("") }
    case "working_step":
      return { ...first, steps: group.flatMap((part) => (part as typeof first).steps) }
    case "tool_call_confirmation_step":
      return { ...first, toolCalls: group.flatMap((part) => (part as typeof first).toolCalls) }
    case "files":
      return { ...first, files: group.flatMap((part) => (part as typeof first).files) }
    default:
      return first
  }
}
