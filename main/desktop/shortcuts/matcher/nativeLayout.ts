import type { SivoKeyboardLayout } from "#shared/desktop/keybindings/index.ts"
import { LISTENER_NAME_TO_DOM_CODE, LISTENER_NAME_TO_WINDOWS_VKEY } from "./listenerKeys.ts"

export interface NativeKey {
  /** What the key types, or nothing for a dead key. */
  readonly value: string
  /** What Windows calls the key, such as "VK_Z". */
  readonly vkey: string
}

/** By DOM code, such as "KeyZ". */
export type NativeLayout = ReadonlyMap<string, NativeKey>

const signVkeys = new Map([
  [",", "VK_OEM_COMMA"],
  [".", "VK_OEM_PERIOD"],
  ["-", "VK_OEM_MINUS"],
  ["+", "VK_OEM_PLUS"]
])
const usVkeys = new Map(
  [...LISTENER_NAME_TO_DOM_CODE].map(([name, domCode]) => [
    domCode,
    LISTENER_NAME_TO_WINDOWS_VKEY.get(name) ?? ""
  ])
)

/** Windows calls a key after its letter or sign, and otherwise after its place. */
export function toNativeLayout(layout: SivoKeyboardLayout): NativeLayout {
  return new Map(
    [...layout].map(([domCode, value]) => {
      const letter = /^[a-z]$/i.test(value) && `VK_${value.toUpperCase()}`
      const ofPlace = domCode.startsWith("Key") ? "" : (usVkeys.get(domCode) ?? "")
      return [domCode, { value, vkey: letter || signVkeys.get(value) || ofPlace }]
    })
  )
}
