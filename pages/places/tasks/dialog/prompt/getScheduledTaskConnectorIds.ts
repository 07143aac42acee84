import type { ContentChunk } from "#shared/records/chat/index.ts"
import type { ConnectorAutoApproval } from "#shared/records/scheduled-tasks/connectorAutoApproval.ts"
import { CHIP_KINDS } from "../../../../talk/composer/index.ts"

/** The connectors that a message names, in its order. */
export const getMentionedConnectorIds = (message: readonly ContentChunk[]): string[] => [
  ...new Set(
    message.flatMap((chunk) =>
      chunk.type === "inline_tag" && chunk.subType === CHIP_KINDS.connection ? [chunk.value] : []
    )
  )
]

/** Those that a task will use: first what its message names, then what it may use besides. */
export function getScheduledTaskConnectorIds({
  message,
  connectorAutoApproval
}: {
  readonly message: readonly ContentChunk[]
  readonly connectorAutoApproval: ConnectorAutoApproval
}): string[] {
  const allowed =
    connectorAutoApproval.mode === "selected" ? connectorAutoApproval.connectorIds : []
  return [...new Set([...getMentionedConnectorIds(message), ...allowed])]
}
