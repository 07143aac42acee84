import { readRefusal } from "./getSessionLoadFailure.ts"

const SAFE_BAD_REQUEST_MESSAGE = "BAD_REQUEST"

/** What the service says of a request that it did not accept, if that is meant for people. */
export function getBadRequestMessage(error: unknown): string | null {
  if (!(error instanceof Error) || readRefusal(error)["code"] !== "BAD_REQUEST") return null
  const message = error.message.trim()
  // A list of issues is for programs.
  const isForPeople = message !== SAFE_BAD_REQUEST_MESSAGE && !message.startsWith("[")
  return isForPeople && message !== "" ? message : null
}
