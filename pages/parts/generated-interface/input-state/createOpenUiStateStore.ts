/** Where in a chat an interface stands. */
export interface OpenUiPlace {
  readonly chatId: string
  readonly messageId: string
  readonly messageVersion: number
}

/** What somebody has entered in one interface. */
export interface SavedOpenUiBlock {
  readonly values: Readonly<Record<string, unknown>>
  readonly place?: OpenUiPlace | undefined
}

export interface OpenUiStateStore {
  readonly read: (blockKey: string) => SavedOpenUiBlock["values"] | undefined
  readonly save: (blockKey: string, block: SavedOpenUiBlock) => void
  readonly rename: (fromKey: string, toKey: string) => void
  /** By their last change, oldest first. */
  readonly list: () => readonly SavedOpenUiBlock[]
}

/** Keeps what is entered in interfaces for as long as the page lives: they may be drawn anew any time. */
export function createOpenUiStateStore(): OpenUiStateStore {
  let blocks = new Map<string, SavedOpenUiBlock>()
  return {
    read: (blockKey) => blocks.get(blockKey)?.values,
    save(blockKey, block) {
      blocks.delete(blockKey)
      blocks.set(blockKey, block)
    },
    rename(fromKey, toKey) {
      if (fromKey === toKey || !blocks.has(fromKey)) return
      const others = [...blocks].filter(([key]) => key !== toKey)
      blocks = new Map(others.map(([key, block]) => [key === fromKey ? toKey : key, block]))
    },
    list: () => [...blocks.values()]
  }
}
