import type { UnreadChat } from "#shared/desktop/notifications/rpc.ts"

interface ShownNotice {
  readonly chatIds: readonly string[]
  readonly closing: AbortController
}

/** What the desktop shows of new answers, each for as long as one of its chats is unread. */
export class ShownNotices {
  #notices: readonly ShownNotice[] = []

  /** Gives what takes the notice away again. */
  add(chatIds: readonly string[]): AbortSignal {
    const closing = new AbortController()
    this.#notices = [...this.#notices, { chatIds, closing }]
    return closing.signal
  }

  /** Nobody is signed in where `unread` is null. */
  closeRead(unread: readonly UnreadChat[] | null): void {
    const unreadIds = new Set(unread?.map(({ id }) => id))
    const isNews = ({ chatIds }: ShownNotice): boolean => chatIds.some((id) => unreadIds.has(id))
    const read = this.#notices.filter((notice) => !isNews(notice))
    this.#notices = this.#notices.filter(isNews)
    for (const { closing } of read) closing.abort()
  }
}
