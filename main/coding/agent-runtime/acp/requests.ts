/*
 * Turns what an agent asks of its client into plain objects for the app, in three separate entry
 * points that share no state. Permissions are read leniently: answers of an unknown kind and
 * scopes that can't be read drop out, and the rest goes on. Forms are read strictly: a mode,
 * session or property type that doesn't fit throws, and one bad question fails the whole request.
 * File reads only have their line range worked out.
 */
import { z } from "zod"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { WithMeta } from "./protocol.ts"

/**
 * This table both translates and filters: a kind without a key here is left out of the options.
 * "allow_always" comes out as "allow_persistent", while "reject_always" has no entry and so isn't
 * offered.
 */
const SUPPORTED_PERMISSION_KINDS = {
  allow_once: "allow_once",
  allow_always: "allow_persistent",
  reject_once: "deny"
} as const
type PermissionKind = (typeof SUPPORTED_PERMISSION_KINDS)[keyof typeof SUPPORTED_PERMISSION_KINDS]

const AcpScopedPermissionSchema = z
  .object({
    scope: z.string(),
    invocation_pattern: z.string(),
    session_pattern: z.string(),
    label: z.string()
  })
  .transform(({ scope, invocation_pattern, session_pattern, label }) => ({
    scope,
    invocationPattern: invocation_pattern,
    sessionPattern: session_pattern,
    label
  }))
export type ScopedPermission = z.infer<typeof AcpScopedPermissionSchema>

/** What the agent asks to be allowed. An answer that the app has no words for is not offered. */
export function permissionRequestFromAcp(request: {
  readonly sessionId: string
  readonly toolCall: { readonly toolCallId: string }
  readonly options: readonly (WithMeta & {
    readonly optionId: string
    readonly name: string
    readonly kind: string
  })[]
}) {
  // Widened to string keys because the kind comes from outside. The filter asks for own keys, so
  // "toString" doesn't pass as a kind, and it has to run before the map, whose non-null assertion
  // relies on it.
  const kinds: Readonly<Record<string, PermissionKind>> = SUPPORTED_PERMISSION_KINDS
  return {
    sessionId: request.sessionId,
    toolCallId: request.toolCall.toolCallId,
    options: request.options
      .filter(({ kind }) => Object.hasOwn(kinds, kind))
      .map(({ optionId, kind, name, _meta }) => ({
        optionId,
        kind: kinds[kind]!,
        name,
        scopes: parseScopedPermissions(_meta?.["required_permissions"])
      }))
  }
}

/**
 * Each item is checked by itself, so one readable scope beside a broken one gives a list of one.
 * An empty list never comes back: no array, no items and no readable items all give undefined.
 */
export function parseScopedPermissions(value: unknown): ScopedPermission[] | undefined {
  if (!Array.isArray(value)) return undefined
  const scopes = value
    .map((item) => AcpScopedPermissionSchema.safeParse(item).data)
    .filter((scope) => scope !== undefined)
  return scopes.length > 0 ? scopes : undefined
}

export interface ElicitationQuestion {
  readonly key: string
  readonly title: string | null
  readonly description: string | null
  readonly multiple: boolean
  readonly options: readonly { readonly const: string; readonly title: string }[]
}

/** Questions that the agent asks with a form. */
export function elicitationRequestFromAcp(request: object) {
  const { mode, sessionId, toolCallId, message, requestedSchema } = request as Readonly<
    Record<string, unknown>
  >
  if (mode !== "form") throw new Error(`Unsupported elicitation mode: ${String(mode)}`)
  if (typeof sessionId !== "string") {
    throw new Error("Session-scoped elicitation is required (request-scoped not supported)")
  }
  const properties = isRecord(requestedSchema) ? requestedSchema["properties"] : undefined
  return {
    sessionId,
    toolCallId: typeof toolCallId === "string" ? toolCallId : null,
    message: typeof message === "string" ? message : "",
    questions: Object.entries(isRecord(properties) ? properties : {})
      .toSorted(([left], [right]) => compareQuestionKeys(left, right))
      .map(([key, property]) => elicitationQuestionFromAcp(key, property))
  }
}

/** "question_10" comes after "question_2". */
const compareQuestionKeys = (left: string, right: string): number =>
  left.localeCompare(right, "en", { numeric: true })

export function elicitationQuestionFromAcp(key: string, property: unknown): ElicitationQuestion {
  const { type, title, description, items, ...choices } = isRecord(property) ? property : {}
  if (type !== "string" && type !== "array") {
    throw new Error(`Unsupported elicitation property type: ${String(type)}`)
  }
  const isList = type === "array"
  // A list keeps its choices under "items", with titles in "anyOf"; a single choice keeps them on
  // the property itself, with titles in "oneOf". So { type: "array", items: { enum: ["a", "b"] } }
  // gives multiple: true and the options "a" and "b", each titled with its own value.
  const from = isList ? (isRecord(items) ? items : {}) : choices
  // One entry without a title fails the whole array, and the options then come from "enum". With
  // neither readable, the question has no options.
  const named = TitledOptionsSchema.safeParse(from[isList ? "anyOf" : "oneOf"]).data ?? []
  const plain = z.array(z.string()).safeParse(from["enum"]).data ?? []
  return {
    key,
    title: typeof title === "string" ? title : null,
    description: typeof description === "string" ? description : null,
    multiple: isList,
    options: named.length > 0 ? named : plain.map((value) => ({ const: value, title: value }))
  }
}

const TitledOptionsSchema = z.array(z.object({ const: z.string(), title: z.string() }))

/** Lines count from 1, and both ends belong to the range. */
export function readTextFileRequestFromAcp(
  { line, limit }: { readonly line?: number | null; readonly limit?: number | null },
  uri: string
) {
  if (line == null && limit == null) return { uri }
  const startLine = line ?? 1
  return { uri, range: { startLine, endLine: limit == null ? Infinity : startLine + limit - 1 } }
}
