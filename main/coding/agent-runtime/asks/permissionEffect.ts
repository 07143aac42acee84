import { z } from "zod"
import { EffectDisplaySchema } from "#shared/desktop/agent-runtime/callbacks.ts"
import {
  FileEditInputSchema,
  FileReadInputSchema,
  FileWriteInputSchema,
  ShellInputSchema,
  SubagentInputSchema,
  type KnownEffectKind
} from "#shared/desktop/agent-runtime/effects.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { PermissionRequest } from "#shared/service/code/callbacks.ts"
import type { AppServerPublicCallback } from "../replica/ReplicaState.ts"

export type ApprovalDetail = Extract<
  AppServerPublicCallback["detail"],
  { readonly kind: "approval" }
>
export type EffectToApprove = ApprovalDetail["effect"]

/** One replacement, as some agents write a whole edit. */
const FlatFileEditSchema = FileEditInputSchema.shape.changes.element

const details: Readonly<Record<KnownEffectKind, z.ZodType<Record<string, unknown>>>> = {
  shell: ShellInputSchema,
  file_read: FileReadInputSchema,
  file_write: FileWriteInputSchema,
  file_edit: FileEditInputSchema,
  web_fetch: z.object({ url: z.string() }),
  subagent: SubagentInputSchema
}

/** What the user is asked to allow. */
export function permissionEffect({
  effect,
  requiredPermissions
}: Pick<ApprovalDetail, "effect" | "requiredPermissions">): PermissionRequest["effect"] {
  const { toolName, kind, display } = effect
  const detail =
    kind === "client_tool"
      ? clientToolDetail(effect, requiredPermissions)
      : permissionEffectDetail(permissionDetailCandidate(effect))
  return {
    toolName,
    kind,
    display: EffectDisplaySchema.safeParse(display).data ?? { summary: toolName },
    ...(detail && { detail })
  }
}

/** A tool of this app: pages know it, and say what it would do. */
function clientToolDetail(
  { kind, input }: EffectToApprove,
  requiredPermissions: ApprovalDetail["requiredPermissions"]
): Record<string, unknown> {
  const site = requiredPermissions
    .map(({ sessionPattern }) => URL.parse(sessionPattern)?.origin)
    .find((origin) => origin?.startsWith("http"))
  return { kind, input: isRecord(input) ? input : {}, ...(site !== undefined && { site }) }
}

/** Every edit of a file has a list of changes here. */
export function permissionDetailCandidate({
  kind,
  input
}: Pick<EffectToApprove, "kind" | "input">): Record<string, unknown> & { readonly kind: string } {
  const candidate = { ...(isRecord(input) && input), kind }
  if (kind !== "file_edit" || "changes" in candidate) return candidate
  const edit = FlatFileEditSchema.safeParse(candidate).data
  return edit ? { ...candidate, changes: [edit] } : candidate
}

/** What pages draw by the kind of effect. An input of another form is described by its display alone. */
function permissionEffectDetail(
  candidate: ReturnType<typeof permissionDetailCandidate>
): Record<string, unknown> | undefined {
  const { kind } = candidate
  if (!Object.hasOwn(details, kind)) return undefined
  const detail = details[kind as KnownEffectKind].safeParse(candidate).data
  return detail && { kind, ...detail }
}
