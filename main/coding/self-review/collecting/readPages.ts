interface Page {
  readonly nextCursor?: string | null | undefined
}

/** One page after the other, for as long as the reader wants more. */
export async function* readPages<Read extends Page>(
  read: (cursor: { readonly cursor?: string }) => Promise<Read>,
  signal: AbortSignal
): AsyncGenerator<Read, void> {
  let cursor: string | null = null
  do {
    signal.throwIfAborted()
    const page: Read = await read(cursor === null ? {} : { cursor })
    yield page
    // A page that names itself as the next one would never end.
    const next: string | null = page.nextCursor || null
    cursor = next === cursor ? null : next
  } while (cursor !== null)
}
