import { NEW_SESSION_SELECT_PROJECT_PARAM } from "../../../service/navigation/index.ts"
import { useHomeRequest } from "./useHomeRequest.ts"

export interface ClearPendingSelectProjectParamProps {
  /** Shows the projects. */
  readonly onRequest: () => void
}

/** A link can ask to have a project chosen. */
export function ClearPendingSelectProjectParam({ onRequest }: ClearPendingSelectProjectParamProps) {
  useHomeRequest(NEW_SESSION_SELECT_PROJECT_PARAM, onRequest)
  return null
}
