import type { TalkHost } from "../host/index.ts"

/** The chat sends what got lost by itself as soon as the service can be reached. */
export const isWithoutConnection = (error: TalkHost["error"]): boolean =>
  error?.category === "offline" || error?.category === "network"
