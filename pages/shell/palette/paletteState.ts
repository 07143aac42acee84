import { PageStore } from "../../service/account-change/index.ts"

const store = new PageStore(false)

/** Whether the command palette is open, for whoever draws it and whoever closes it. */
export const commandPaletteState = {
  isOpen: store.get,
  setOpen: store.set,
  /** Gives the function that removes the listener. */
  subscribe: store.subscribe
}
