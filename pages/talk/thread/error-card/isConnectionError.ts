import type { ChatRequestError } from "../../conversation/index.ts"

/** The service could not be reached, or could not answer. */
export const isConnectionError = ({ category }: ChatRequestError): boolean =>
  category === "offline" || category === "network" || category === "server_error"
