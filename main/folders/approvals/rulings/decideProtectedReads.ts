import { randomUUID } from "node:crypto"
import type { Verdict } from "#shared/desktop/files-layer/messages.ts"
import type { ProtectedReadsToRule } from "../../files-layer-host/index.ts"
import { toDiskPath } from "../../mount-paths/index.ts"
import { toVisiblePath } from "../summaries/shownText.ts"
import type { ApprovalDeskOptions } from "./ApprovalDeskOptions.ts"

/** As many as a person reads. What is left is refused, and can be asked for by itself. */
const MAX_ASKED_FILES = 10

/** Decides what becomes of a call that would read protected files. */
export async function decideProtectedReads(
  { prompts, owner, readChat, readApprovalMode, access }: ApprovalDeskOptions,
  { paths, call, mountedRoot, recordedAnswer }: ProtectedReadsToRule
): Promise<Verdict> {
  // The person has seen which files they allowed, and these were not among them.
  if (recordedAnswer?.type === "read_allowed") return { type: "read_declined", paths }
  if (call?.isInsideProgram) return { type: "inside_program" }
  const files = paths
    .map((path) => toDiskPath(path, mountedRoot))
    .filter((path) => path !== null)
    .slice(0, MAX_ASKED_FILES)
  const homePath = await access.grants.readDisplayHomePath()
  const [path, ...otherPaths] = files.map((file) => toVisiblePath(file, homePath))
  if (!prompts.canShowReadPrompts || path === undefined || call?.toolCallId === undefined) {
    return { type: "undecided" }
  }
  const { toolCallId, toolName, argumentsHash } = call
  prompts.ask({
    prompt: {
      promptId: randomUUID(),
      optionIds: ["allow_once", "reject"],
      chat: readChat(),
      kind: "read",
      path,
      otherPaths
    },
    call: { toolCallId, toolName, argumentsHash },
    owner,
    askedAt: Date.now(),
    answer: null,
    offered: null,
    approval: {
      approvalMode: readApprovalMode(),
      reasons: { hasDeletes: false, hasOutsideChanges: false, hasProtectedChanges: false }
    },
    askedProtectedFiles: files
  })
  return { type: "awaiting_approval" }
}
