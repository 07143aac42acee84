import type { SivoKeyboardLayout, SivoKeymap } from "#shared/desktop/keybindings/index.ts"
import type { ShortcutRpcs } from "#shared/desktop/keybindings/rpc.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { onValues } from "../rpc/index.ts"

/** Tells a value as soon as it is known and after each change. Gives the function that ends it. */
export type Subscribe<Value> = (listener: (value: Value) => void) => () => void

/** The keys of all commands, with the user's own. */
export const keymapSubscription = (runtime: RpcRuntime<typeof ShortcutRpcs>) => {
  const subscribeKeymap: Subscribe<SivoKeymap> = (listener) =>
    onValues(runtime.subscription("shortcuts.keymap"), listener)
  return { subscribeKeymap }
}

/** What the keys of this machine type. */
export const keyboardLayoutSubscription = (runtime: RpcRuntime<typeof ShortcutRpcs>) => {
  const subscribeKeyboardLayout: Subscribe<SivoKeyboardLayout> = (listener) =>
    onValues(runtime.subscription("shortcuts.keyboardLayout"), listener)
  return { subscribeKeyboardLayout }
}
