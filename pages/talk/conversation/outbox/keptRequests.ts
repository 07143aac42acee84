import type { ProductType, SendRequest } from "#shared/records/chat/index.ts"
import type { DraftStore } from "../../../service/kept/index.ts"
import type { SentRequest } from "./showUnsent.ts"

/** Beside the drafts, since a message leaves the one and comes to the other at the same moment. */
export type RequestStore = Pick<DraftStore, "find" | "set" | "whenLoaded">

export interface AskedChat {
  /** Null for a new chat. */
  readonly chatId: string | null
  readonly productType: ProductType
  readonly projectId?: string | null
}

/**
 * `unsent`: in its chat. `aside`: another new chat has taken the place of the one that was asked for. `made`:
 * the service has just made the chat, but the app may still come back to where it was asked for.
 */
export type KeptPlace = "unsent" | "aside" | "made"

const toName = ({ request }: SentRequest, place: KeptPlace): string =>
  `${place} ${request.requestId}`

/** Settles when the request would be found after a crash. */
export const keepRequest = (
  store: RequestStore,
  sent: SentRequest,
  place: KeptPlace
): Promise<void> =>
  store.set(toName(sent, place), {
    serializedMessage: JSON.stringify({ ...sent.request, draftKey: sent.draftKey }),
    serializedFiles: JSON.stringify(sent.files),
    updatedAt: Date.now()
  })

export function forgetRequest(store: RequestStore, sent: SentRequest, place: KeptPlace): void {
  void store.set(toName(sent, place), null)
}

/** What has not got through and is kept there, the oldest first. */
export async function findKeptRequests(
  store: RequestStore,
  place: KeptPlace
): Promise<SentRequest[]> {
  await store.whenLoaded()
  const drafts = store.find(`${place} `)
  if (drafts.length === 0) return []
  // Few chats have any.
  const { readKeptRequest } = await import("./readKeptRequest.ts")
  return drafts.flatMap(([, draft]) => readKeptRequest(draft) ?? [])
}

/** Whether it was asked in that chat, or in a new one of that kind. */
export const isAskedIn = (
  request: SendRequest,
  { chatId, productType, projectId = null }: AskedChat
): boolean =>
  request.mode === "append" && chatId === null
    ? request.chatId === null &&
      request.productType === productType &&
      (request.projectId ?? null) === projectId
    : request.chatId === chatId
