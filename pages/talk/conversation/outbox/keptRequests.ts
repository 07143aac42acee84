import { z } from "zod"
import type { ProductType, SendRequest } from "#shared/records/chat/index.ts"
import { kept, type Entries } from "../../../service/kept/index.ts"
import type { ChatRequestErrorFields } from "../errors/ChatRequestError.ts"
import type { SentRequest } from "./showUnsent.ts"

/**
 * Questions that the service may not have, by their ids. Few chats have any, and their schema is large: it comes with
 * `readKeptRequest`.
 */
export const keptRequests = kept("unsent", z.unknown(), { limit: null })

export type RequestStore = Entries<unknown>

export interface AskedChat {
  /** Null for a new chat. */
  readonly chatId: string | null
  readonly productType: ProductType
  readonly projectId?: string | null
  readonly meetingId?: string
}

/**
 * `unsent`: in its chat. `aside`: another new chat has taken the place of the one that was asked for. `made`:
 * the service has just made the chat, but the app may still come back to where it was asked for.
 */
export type KeptPlace = "unsent" | "aside" | "made"

/** What an earlier page has left, and how it was refused there. */
export interface LeftRequest extends SentRequest {
  readonly refusal?: ChatRequestErrorFields | undefined
}

/** Settles when the request would be found after a crash. */
export function keepRequest(
  store: RequestStore,
  left: LeftRequest,
  place: KeptPlace
): Promise<void> {
  store.write(left.request.requestId, { ...left, place })
  return store.settled()
}

export const forgetRequest = (store: RequestStore, { request }: SentRequest): void =>
  store.forget(request.requestId)

/** What has not got through and is kept there, the oldest first. */
export async function findKeptRequests(
  store: RequestStore,
  place: KeptPlace
): Promise<LeftRequest[]> {
  await store.whenLoaded()
  const found = store.find()
  if (found.length === 0) return []
  const { readKeptRequest } = await import("./readKeptRequest.ts")
  return found.flatMap(([, stored]) => readKeptRequest(stored, place) ?? [])
}

/** Whether it was asked in that chat, or in a new one of that kind. */
export const isAskedIn = (
  request: SendRequest,
  { chatId, productType, projectId = null, meetingId }: AskedChat
): boolean =>
  request.mode === "append" && chatId === null
    ? request.chatId === null &&
      request.productType === productType &&
      (request.projectId ?? null) === projectId &&
      request.meetingId === meetingId
    : request.chatId === chatId
