import type { TaskCallbackInput } from "#shared/records/chat/index.ts"
import { getIntegrationDisplayName, getToolCallDisplayName } from "../../steps/index.ts"

/** A tool call as cards show it. */
export interface ToolCallDisplay {
  readonly id: string
  readonly name: string
  readonly displayName: string
  /** Address of a picture. */
  readonly icon?: string | undefined
  readonly integrationName?: string | undefined
  readonly arguments: unknown
  /** Why the user is asked. */
  readonly confirmationReason?: string | undefined
  readonly status: string
}

/** The call that a confirmation asks about. It counts as waiting, whatever was answered since. */
export function taskCallbackToToolCallDisplay(
  { taskCallId, taskName, taskInput, confirmationReason, metadata = {} }: TaskCallbackInput,
  locale: string
): ToolCallDisplay {
  const { integrationName, displayName, iconUrl } = metadata
  return {
    id: taskCallId,
    name: taskName,
    displayName: getToolCallDisplayName(taskName, integrationName),
    icon: iconUrl,
    integrationName:
      integrationName && getIntegrationDisplayName({ displayName, integrationName, locale }),
    arguments: taskInput ?? null,
    confirmationReason,
    status: "pending"
  }
}
