/** Which address each page shows that has a port, by the number of its port. */
export class PageAddresses {
  readonly #readUrls = new Map<number, () => string | null>()

  add(clientId: number, readUrl: () => string | null): void {
    this.#readUrls.set(clientId, readUrl)
  }

  remove(clientId: number): void {
    this.#readUrls.delete(clientId)
  }

  /** Null when the page has gone. */
  readonly urlOf = (clientId: number): string | null => this.#readUrls.get(clientId)?.() ?? null
}
