/*
 * Builds the answers that the user can pick for an approval, starting from the choices in its
 * detail. Fixed options come from one table, and the two answers that are remembered also say how
 * far they reach, taken from the grant scopes or else from the session patterns.
 */
import type { AppServerApprovalDecision } from "#shared/desktop/agent-runtime/callbacks.ts"
import type { PermissionOption } from "#shared/service/code/callbacks.ts"
import type { ApprovalDetail } from "./permissionEffect.ts"

type Choice = Exclude<AppServerApprovalDecision, "cancel_turn">

const options: Readonly<Record<Choice, PermissionOption>> = {
  approve: { optionId: "approve", kind: "allow_once", label: "Allow once" },
  approve_for_session: {
    optionId: "approve_for_session",
    kind: "allow_session",
    label: "Allow for remainder of this session"
  },
  approve_permanently: {
    optionId: "approve_permanently",
    kind: "allow_persistent",
    label: "Always allow"
  },
  deny: { optionId: "deny", kind: "deny", label: "Deny" }
}

/** What the user can answer, in the runtime's order. */
export function permissionOptions(detail: ApprovalDetail): PermissionOption[] {
  // Drops "cancel_turn" and whatever else the table lacks, and keeps the order of the rest.
  const offered = detail.choices.filter((choice): choice is Choice =>
    Object.hasOwn(options, choice)
  )
  // Choices of just "cancel_turn" leave nothing, and the user still needs a way to answer.
  if (offered.length === 0) return [options.approve, options.deny]
  return offered.map((choice) => permissionOption(detail, choice))
}

const permissionOption = (detail: ApprovalDetail, choice: Choice): PermissionOption =>
  choice === "approve_for_session" || choice === "approve_permanently"
    ? { ...options[choice], ...rememberedScope(detail, choice) }
    : options[choice]

/** What an answer that is remembered would allow from then on. */
export function rememberedScope(
  { effect, grantScopes, requiredPermissions }: ApprovalDetail,
  choice: Choice
): Pick<PermissionOption, "grantScopes" | "scopeLabel"> {
  // Grant scopes win once they are there: a choice without any gets neither scopes nor a label,
  // and the patterns are not consulted.
  if (grantScopes) {
    const scopes = Object.hasOwn(grantScopes, choice) ? (grantScopes[choice] ?? []) : []
    return scopes.length > 0 ? { grantScopes: [...scopes] } : {}
  }
  const patterns = requiredPermissions.map(({ sessionPattern }) => sessionPattern).filter(Boolean)
  // Patterns "a" and "b" give "a, b"; without patterns a tool named Bash gives "all Bash calls".
  return {
    scopeLabel: patterns.length > 0 ? patterns.join(", ") : `all ${effect.toolName} calls`
  }
}
