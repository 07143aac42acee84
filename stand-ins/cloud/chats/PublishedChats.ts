import type { ChatMessage } from "#shared/records/chat/index.ts"
import { transformer } from "#shared/service/transformer.ts"
import type { CloudData } from "../base/CloudData.ts"
import type { Account } from "../people/Account.ts"
import { Conversation } from "./Conversation.ts"
import type { StoredChat } from "./StoredChat.ts"

/** Copies of chats, which everybody may read who knows their address. */
export class PublishedChats {
  readonly #account: Account

  constructor(account: Account) {
    this.#account = account
  }

  /** Puts a copy of the chat, as it is shown now, in the place of the one that was there. */
  publish(id: string, chat: StoredChat, conversation: Conversation): void {
    const { own, owners } = this.#account
    const copy = copyOf(chat, conversation, id)
    own.atOnce(() => {
      this.takeBack(id)
      owners.write(id, this.#account.person.id)
      placeOf(own, id).write("copy", copy)
    })
  }

  takeBack(id: string): void {
    placeOf(this.#account.own, id).clear()
  }

  find(id: string): StoredChat | null {
    return this.#placeOf(id)?.read<Copy | null>("copy", null)?.chat ?? null
  }

  open(id: string, now: number): Conversation | null {
    const place = this.#placeOf(id)
    const copy = place?.read<Copy | null>("copy", null)
    if (!place || !copy) return null
    const { messages, canvas } = copy
    const data = place.within("conversation")
    data.write("canvas", canvas)
    return new Conversation(data, now, () => messages)
  }

  /** It lies among its owner's things, and goes with them. */
  #placeOf(id: string): CloudData | null {
    const owner = this.#account.owners.read<string | null>(id, null)
    return owner === null ? null : placeOf(this.#account.ownOf(owner), id)
  }
}

interface Copy {
  readonly chat: StoredChat
  readonly messages: readonly ChatMessage[]
  readonly canvas: ReturnType<Conversation["canvas"]>
}

const placeOf = (own: CloudData, id: string): CloudData => own.within(`published/${id}`)

/** Without what its owner alone should know. */
const toPublic = (message: ChatMessage): ChatMessage => ({
  ...message,
  visibility: "public",
  reaction: "neutral",
  memories: null
})

function copyOf(chat: StoredChat, conversation: Conversation, id: string): Copy {
  const copy: Copy = {
    chat: {
      ...chat,
      permission: "read_only",
      visibility: "public",
      projectId: null,
      integrations: null,
      libraries: null,
      copies: [],
      pinnedPlace: null
    },
    // An answer that is still being written would never end there.
    messages: conversation.branch
      .map((place) => conversation.message(place))
      .filter(({ generationStatus }) => generationStatus !== "in-progress")
      .map(toPublic),
    canvas: conversation.canvas()
  }
  // Messages and documents name their chat, and each other by ids that begin with it.
  return transformer.parse(transformer.stringify(copy).replaceAll(chat.id, id))
}
