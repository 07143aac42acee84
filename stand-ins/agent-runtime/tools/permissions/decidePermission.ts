/*
 * Decides whether a use of a tool goes ahead, is refused or needs a question. The checks stand in
 * order of rank and the first that applies ends the matter: the machine's settings, then grants
 * given earlier, then the tool's own permission, and the approval policy last. The asking itself
 * is left to the caller.
 */
import { matchesGlob } from "node:path"
import { findRoot } from "../files/isWithin.ts"
import type { ApprovalPolicy } from "../TurnHost.ts"
import type { Access } from "./Access.ts"
import { covers, type Grant } from "./grants.ts"
import { beginsWith, isHarmlessCommand } from "./readCommand.ts"
import type { ToolSettings } from "./ToolSettings.ts"

export type Permission =
  | { readonly type: "allowed"; readonly note?: string }
  | { readonly type: "refused"; readonly reason: string }
  | { readonly type: "ask" }

export interface PermissionCase {
  readonly toolName: string
  readonly access: Access
  readonly policy: ApprovalPolicy
  readonly settings: ToolSettings
  readonly grants: readonly Grant[]
  /** Free of links, as the path of the access is. */
  readonly roots: readonly string[]
}

/** The settings come first: nobody can be asked to allow what they forbid. */
export function decidePermission(asked: PermissionCase): Permission {
  const { toolName, access, settings, grants } = asked
  // Without hasOwn, a tool named like a member of Object.prototype, such as "constructor", could
  // find that instead of rules.
  const rules = Object.hasOwn(settings.tools, toolName) ? settings.tools[toolName] : undefined
  if (settings.enabled_tools && !settings.enabled_tools.includes(toolName)) {
    return refuse(`The settings of this machine switch off ${toolName}.`)
  }
  if (rules?.denylist.some((pattern) => isNamed(pattern, access))) {
    return refuse("The settings of this machine forbid this.")
  }
  // Returns before the folders are checked, so a listed path is allowed outside the roots even
  // when `outside_workdir` is "deny".
  if (rules?.allowlist.some((pattern) => matches(pattern, access))) return { type: "allowed" }
  if (rules?.permission === "never") return refuse("The settings of this machine don't allow this.")

  const isOutside = hasPath(access) && findRoot(asked.roots, access.path) === undefined
  if (isOutside && settings.outside_workdir === "deny") {
    return refuse("This lies outside the folders of the session.")
  }
  // After the refusals, so that an old grant can't lift them, and before "ask", so that a granted
  // use isn't asked about again.
  const grant = grants.find((grant) => covers(grant, toolName, access))
  if (grant) return { type: "allowed", note: `You have allowed this before: ${grant.subject}` }
  if (rules?.permission === "ask") return { type: "ask" }
  if (rules?.permission === "always") return { type: "allowed" }
  return passes(asked, isOutside) ? { type: "allowed" } : { type: "ask" }
}

function passes({ access, policy, settings }: PermissionCase, isOutside: boolean): boolean {
  const isFree =
    access.kind === "none" ||
    (access.kind === "read" && !isOutside) ||
    (access.kind === "command" && isHarmlessCommand(access.command))
  // With auto approval switched off, "auto" and "full" come down to "ask": only what is free
  // passes.
  if (isFree || !settings.enable_auto_approve) return isFree
  // With the root "/work", "auto" lets a write to "/work/a" through and asks about one to
  // "/etc/a".
  return policy === "full" || (policy === "auto" && access.kind === "write" && !isOutside)
}

const refuse = (reason: string): Permission => ({ type: "refused", reason })

/**
 * Accesses of the kinds "call" and "none" have neither command nor path, so no pattern matches
 * them.
 */
const matches = (pattern: string, access: Access): boolean =>
  access.kind === "command"
    ? beginsWith(access.command, pattern)
    : hasPath(access) && matchesPath(access.path, pattern)

/** Stricter: a forbidden command may stand in the middle of a line. */
const isNamed = (pattern: string, access: Access): boolean =>
  access.kind === "command" ? access.command.includes(pattern) : matches(pattern, access)

/** Stars stand for hidden files, too. */
const matchesPath = (path: string, pattern: string): boolean =>
  matchesGlob(path, pattern) || matchesGlob(path.replaceAll("/.", "/"), pattern)

const hasPath = (access: Access): access is Extract<Access, { readonly path: string }> =>
  access.kind === "read" || access.kind === "write"
