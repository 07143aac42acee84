import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  getMessagesActiveBranch,
  type ChatMessage,
  type MessageKey,
  nameMessage
} from "#shared/records/chat/index.ts"

/** Whether all of the chat's messages are loaded, or the newest pages only. */
export type CanvasScope = "whole" | "newest"

/** The versions of the chat's documents that belong to what is shown of the conversation. */
export function getCanvasActiveBranch(
  canvas: readonly CanvasRecord[],
  messages: readonly ChatMessage[],
  scope: CanvasScope = "whole",
  /** Messages that are not shown, as far as the service says so: they may not be loaded. */
  offBranch: readonly MessageKey[] = []
): CanvasRecord[] {
  return [...activeVersions(canvas, messages, scope, offBranch).values()].flat()
}

/** The same versions, each with its place among those of its document. */
export function reorderCanvasItems(
  canvas: readonly CanvasRecord[],
  messages: readonly ChatMessage[],
  scope: CanvasScope = "whole",
  offBranch: readonly MessageKey[] = []
): CanvasRecord[] {
  return [...activeVersions(canvas, messages, scope, offBranch).values()].flatMap((versions) =>
    versions.map((version, index) => ({
      ...version,
      versionCount: versions.length,
      versionIndex: index + 1,
      nextVersion: versions[index + 1]?.version ?? null,
      prevVersion: versions[index - 1]?.version ?? null
    }))
  )
}

function activeVersions(
  canvas: readonly CanvasRecord[],
  messages: readonly ChatMessage[],
  scope: CanvasScope,
  offBranch: readonly MessageKey[]
): Map<string, CanvasRecord[]> {
  const shown = keysOf(getMessagesActiveBranch(messages))
  const loaded = keysOf(messages)
  const hidden = keysOf(offBranch)
  const belongs = ({ status, role, messageId, messageVersion }: CanvasRecord): boolean => {
    if (status !== "active") return false
    if (role === "user") return true
    const key = nameMessage({ id: messageId ?? "", version: messageVersion ?? 0 })
    return scope === "newest" && !loaded.has(key) ? !hidden.has(key) : shown.has(key)
  }
  const byDocument = Map.groupBy(canvas.filter(belongs), ({ id }) => id)
  for (const [id, versions] of byDocument) byDocument.set(id, followParents(versions))
  return byDocument
}

/** The user's own version counts only where it was made from the one before it. */
function followParents(versions: readonly CanvasRecord[]): CanvasRecord[] {
  const taken: CanvasRecord[] = []
  for (const version of versions.toSorted((a, b) => a.order - b.order)) {
    const last = taken.at(-1)
    const isNext =
      !last ||
      version.role === "assistant" ||
      (version.parentId === last.id && version.parentVersion === last.version)
    if (isNext) taken.push(version)
  }
  return taken
}

const keysOf = (messages: readonly MessageKey[]): Set<string> => new Set(messages.map(nameMessage))
