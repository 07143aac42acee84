import type { ChatRequestError } from "../conversation/index.ts"

/** The chat sends what got lost by itself as soon as the service can be reached. */
export const isWithoutConnection = (error: ChatRequestError | null): boolean =>
  error?.category === "offline" || error?.category === "network"
