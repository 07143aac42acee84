interface ShownNotice {
  readonly ids: readonly string[]
  readonly closing: AbortController
}

/** What the desktop shows of news, each for as long as one of the things that it tells of is unread. */
export class ShownNotices {
  #notices: readonly ShownNotice[] = []

  get ids(): readonly string[] {
    return this.#notices.flatMap(({ ids }) => ids)
  }

  /** Gives what takes the notice away again. */
  add(ids: readonly string[]): AbortSignal {
    const closing = new AbortController()
    this.#notices = [...this.#notices, { ids, closing }]
    return closing.signal
  }

  /** For one that the desktop didn't show. */
  forget(signal: AbortSignal): void {
    this.#notices = this.#notices.filter(({ closing }) => closing.signal !== signal)
  }

  closeRead(unreadIds: ReadonlySet<string>): void {
    const isNews = ({ ids }: ShownNotice): boolean => ids.some((id) => unreadIds.has(id))
    const read = this.#notices.filter((notice) => !isNews(notice))
    this.#notices = this.#notices.filter(isNews)
    for (const { closing } of read) closing.abort()
  }
}
