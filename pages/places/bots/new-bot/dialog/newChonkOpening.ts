import { PageStore, usePageStore } from "../../../../service/account-change/index.ts"

/** A request for the dialog of a new bot. */
export interface NewChonkOpening {
  /** Gets the focus back. */
  readonly opener: Element | null
}

const opening = new PageStore<NewChonkOpening | null>(null)

/** From anywhere in the app. */
export const openNewChonk = (): void => opening.set({ opener: document.activeElement })
export const closeNewChonk = (): void => opening.set(null)

/** The current one, or null. */
export const useNewChonkOpening = (): NewChonkOpening | null => usePageStore(opening)
