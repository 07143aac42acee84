import { codeRoutes } from "../../../service/navigation/index.ts"

export const HANDOFF_ID_PARAM = "id"

/** Of a request that is kept already. */
export const handoffHref = (id: string): string =>
  `${codeRoutes.handoff()}?${new URLSearchParams({ [HANDOFF_ID_PARAM]: id })}`
