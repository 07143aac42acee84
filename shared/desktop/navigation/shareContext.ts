/*
 * Turns the text of a link parameter into a context of two ids, or into the reason why it has
 * none. The checks run from the outside in, and the first that fails decides the result.
 */
import { isRecord } from "../../helpers/values/isRecord.ts"
import { parseJson } from "../../helpers/values/parseJson.ts"

/** Carried by a link that has to open in a certain organization and workspace. */
export const SHARE_CONTEXT_PARAM = "share_context"

export interface ShareContext {
  readonly organizationId: string
  readonly workspaceId: string
}

export type ShareContextResult =
  | { readonly status: "missing" }
  | {
      readonly status: "invalid"
      readonly reason:
        | "malformed-json"
        | "unexpected-shape"
        | "invalid-organization-id"
        | "invalid-workspace-id"
    }
  | { readonly status: "valid"; readonly context: ShareContext }

/** Reads the parameter's text, which anybody may have written. */
export function parseShareContext(text: string | null | undefined): ShareContextResult {
  if (!text) return { status: "missing" }
  const value = parseJson(text)
  // JSON cannot express undefined, so it can stand for failed parsing; the text "null" parses and
  // is refused by the next check, before anything is destructured.
  if (value === undefined) return { status: "invalid", reason: "malformed-json" }
  if (!isRecord(value)) return { status: "invalid", reason: "unexpected-shape" }
  const { organizationId, workspaceId, ...others } = value
  // One unknown key refuses the whole context, even when both ids are good.
  if (Object.keys(others).length > 0) return { status: "invalid", reason: "unexpected-shape" }
  if (!isId(organizationId)) return { status: "invalid", reason: "invalid-organization-id" }
  if (!isId(workspaceId)) return { status: "invalid", reason: "invalid-workspace-id" }
  return { status: "valid", context: { organizationId, workspaceId } }
}

const isId = (value: unknown): value is string => typeof value === "string" && value !== ""
