/*
 * Turns a question about one use into grants that can be kept, and tells later whether a kept
 * grant covers another use. offerGrants writes the kind and subject that covers reads, so a change
 * to the form of a subject has to be made in both, and grants already kept have the old form.
 */
import { dirname } from "node:path"
import type { AppServerGrantScope } from "#shared/desktop/agent-runtime/callbacks.ts"
import { findRoot, isWithin } from "../files/isWithin.ts"
import type { Access } from "./Access.ts"
import { beginsWith, findCommandPrefix } from "./readCommand.ts"

/** As it is kept. */
export interface Grant extends AppServerGrantScope {
  /** Of a tool that may be used on a site: there it holds for no other. */
  readonly toolName?: string
}
type OfferedGrant = Grant & { readonly subject: string }

/** What the longer-lasting answers to a question would allow. What lasts longer covers less. */
export interface OfferedGrants {
  readonly session: OfferedGrant
  readonly always: OfferedGrant
}

export function offerGrants(
  toolName: string,
  access: Access,
  roots: readonly string[]
): OfferedGrants {
  switch (access.kind) {
    case "command": {
      // "npm run build --fast" offers "npm run build" for the session and the whole line for
      // always. "rm -r build" has no such prefix, so both are the exact line.
      const prefix = findCommandPrefix(access.command)
      const exact: OfferedGrant = { kind: "exact_command", subject: access.command }
      return {
        session: prefix ? { kind: "command_prefix", subject: prefix } : exact,
        always: exact
      }
    }
    case "read":
      return both({ kind: "reads_under", subject: dirname(access.path) })
    case "write": {
      // Inside a root the grant spans that whole root: "/work/a" opens "/work" for writing.
      // Outside it is only the file's folder: "/etc/a" gives "/etc", and there for reading as
      // well.
      const root = findRoot(roots, access.path)
      return both(
        root === undefined
          ? { kind: "paths_under", subject: dirname(access.path) }
          : { kind: "workspace_edits", subject: root }
      )
    }
    case "call":
      if (access.target !== undefined) {
        return both({ kind: "permission", subject: access.target, toolName })
      }
      // For the session any input of this tool will do; for always only the same input again.
      return {
        session: { kind: "tool", subject: toolName },
        always: { kind: "exact_call", subject: nameCall(toolName, access.input) }
      }
    default:
      return both({ kind: "tool", subject: toolName })
  }
}

export function covers(
  { kind, subject, toolName: grantedTool }: Grant,
  toolName: string,
  access: Access
): boolean {
  // Comes before the kinds, so that even a grant with a matching subject doesn't count.
  const isNewEachTime = access.kind === "call" && access.isNewEachTime
  if (subject === undefined || isNewEachTime) return false
  switch (kind) {
    case "exact_command":
      return access.kind === "command" && access.command === subject
    case "command_prefix":
      return access.kind === "command" && beginsWith(access.command, subject)
    case "reads_under":
      return access.kind === "read" && isWithin(subject, access.path)
    case "workspace_edits":
      return access.kind === "write" && isWithin(subject, access.path)
    case "paths_under":
      return (access.kind === "read" || access.kind === "write") && isWithin(subject, access.path)
    case "tool":
      // A call with a target needs a grant for that target; one for the tool alone doesn't reach
      // it.
      return access.kind === "call" && access.target === undefined && subject === toolName
    case "exact_call":
      return access.kind === "call" && subject === nameCall(toolName, access.input)
    case "permission":
      return access.kind === "call" && access.target === subject && grantedTool === toolName
    default:
      // Of a newer runtime that shares the home.
      return false
  }
}

const both = (grant: OfferedGrant): OfferedGrants => ({ session: grant, always: grant })
/**
 * The order of keys counts: {a, b} and {b, a} give different texts, and the second is asked about
 * anew.
 */
const nameCall = (toolName: string, input: object): string => `${toolName} ${JSON.stringify(input)}`
