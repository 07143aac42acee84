/*
 * Flattens the report and outcome of an edit into the properties of one analytics event. A reset
 * of everything carries a count of commands, other edits carry the command and its scope. Refusals
 * add an error type and, depending on the reason, the command or the reserved action in the way.
 */
import type { ShortcutRejectionReason } from "#shared/desktop/keybindings/index.ts"
import type { EditReport } from "./editReport.ts"

export const SHORTCUT_EDIT_EVENT = "SHORTCUT_EDITED"

/** A reason is there when the edit was refused. */
export interface EditOutcome {
  readonly reason?: ShortcutRejectionReason
}

type Properties = Readonly<Record<string, string | number | boolean>>

/** What the analytics event carries. */
export function shortcutEditProperties(report: EditReport, { reason }: EditOutcome): Properties {
  // The binding count describes the preferences after the edit, so it is left out when a refusal
  // kept them from being stored.
  const subject: Properties =
    "commandCount" in report
      ? { command_count: report.commandCount }
      : {
          command_id: report.command.id,
          scope: report.command.scope,
          ...(!reason && { binding_count: report.bindingCount })
        }
  return {
    action: report.action,
    ...subject,
    status: reason ? "error" : "success",
    ...(reason && errorProperties(reason))
  }
}

const errorTypes = {
  inUse: "in_use",
  // Whoever reads the events knows it by this name.
  altGraph: "in_use",
  modifierRequired: "modifier_required",
  shiftIgnored: "shift_ignored",
  notSaved: "not_saved"
} as const

function errorProperties(reason: ShortcutRejectionReason): Properties {
  if (typeof reason === "string") return { error_type: errorTypes[reason] }
  // Reasons that are objects are told apart by their fields: a command id means taken, an action
  // means reserved by the app, and the rest are keys of the system.
  if ("commandId" in reason) {
    return {
      error_type: "taken",
      conflicting_command_id: reason.commandId,
      is_reassignable: reason.reassignable
    }
  }
  return "action" in reason
    ? { error_type: "reserved", reserved_key: reason.action }
    : { error_type: "reserved_by_system", reserved_key: reason.shortcut }
}
