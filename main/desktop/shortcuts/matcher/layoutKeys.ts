/*
 * Translates between the listener's key names, DOM codes and the labels that keys have on the
 * user's keyboard. `findDomCode` picks the physical key, `findLayoutKey` adds its label, and the
 * label lookups build on that pair. A name outside the table of writing keys finds nothing.
 */
import { LISTENER_NAME_TO_DOM_CODE, LISTENER_NAME_TO_WINDOWS_VKEY } from "./listenerKeys.ts"
import type { NativeLayout } from "./nativeLayout.ts"

export interface LayoutKey {
  readonly domCode: string
  /** What the key types, as a capital. A dead key is called by its DOM code. */
  readonly label: string
}

export function isLayoutDependentKey(keyName: string): boolean {
  return LISTENER_NAME_TO_DOM_CODE.has(keyName)
}

/** Where the layout has a key of the listener. */
export function findDomCode(keyName: string, layout: NativeLayout): string | undefined {
  if (process.platform === "win32") {
    // On a German layout "Y" becomes VK_Y, which belongs to the key that types y, so the answer
    // here is KeyZ; on other systems it is KeyY.
    const vkey = LISTENER_NAME_TO_WINDOWS_VKEY.get(keyName)
    return vkey && [...layout].find(([, key]) => key.vkey === vkey)?.[0]
  }
  const domCode = LISTENER_NAME_TO_DOM_CODE.get(keyName)
  return domCode !== undefined && layout.has(domCode) ? domCode : undefined
}

export function findLayoutKey(keyName: string, layout: NativeLayout): LayoutKey | undefined {
  const domCode = findDomCode(keyName, layout)
  const key = domCode === undefined ? undefined : layout.get(domCode)
  return domCode !== undefined && key
    ? { domCode, label: key.value.toUpperCase() || domCode }
    : undefined
}

export function getKeyLabelForKeyName(keyName: string, layout: NativeLayout): string | undefined {
  return findLayoutKey(keyName, layout)?.label
}

export function getDomCodeForLabel(label: string, layout: NativeLayout): string | undefined {
  // The search follows the table's order, so of two keys with the same label the earlier one wins.
  for (const keyName of LISTENER_NAME_TO_DOM_CODE.keys()) {
    const key = findLayoutKey(keyName, layout)
    if (key?.label.toLowerCase() === label.toLowerCase()) return key.domCode
  }
  return undefined
}
