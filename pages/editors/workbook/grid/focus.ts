import { IContextService } from "@univerjs/core"
import { DeviceInputEventType, DISABLE_AUTO_FOCUS_KEY } from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import type { Disposable } from "../univer/disposables.ts"
import { getGridService } from "../univer/renderUnit.ts"
import type { SpreadsheetUniverContract } from "../univer/univerContract.ts"

/** The grid puts some of its menus beside the page. */
const isGridClass = (name: string): boolean => name.startsWith("univer-")

export function isSheetElement(host: HTMLElement, target: EventTarget | null): boolean {
  if (!(target instanceof Element)) return false
  if (host.contains(target)) return true
  for (let element: Element | null = target; element; element = element.parentElement) {
    if (element === document.documentElement) return false
    if ([...element.classList].some(isGridClass)) return true
  }
  return false
}

interface WrittenGrid {
  readonly api: FUniver
  readonly contract: SpreadsheetUniverContract
}

/** Puts what somebody is writing into its cell. */
export function endCellEdit({ api, contract }: WrittenGrid): void {
  const workbook = api.getActiveWorkbook()
  if (!workbook?.isCellEditing()) return
  api.syncExecuteCommand(contract.sheetsUi.openCell, {
    unitId: workbook.getId(),
    visible: false,
    eventType: DeviceInputEventType.PointerDown
  })
}

/**
 * The grid takes the keys by itself only while somebody is in it, by a press or by keys. What they were writing is in its
 * cell as soon as they go elsewhere, or the page ends.
 */
export function enableUniverAutoFocusAfterClick({
  host,
  api,
  contract
}: WrittenGrid & { readonly host: HTMLElement }): Disposable {
  const context = getGridService(api, IContextService)
  const setDisabled = (isDisabled: boolean): void =>
    context.setContextValue(DISABLE_AUTO_FOCUS_KEY, isDisabled)
  const leave = (): void => {
    setDisabled(true)
    endCellEdit({ api, contract })
  }
  const onPress = ({ target }: Event): void => {
    if (isSheetElement(host, target)) setDisabled(false)
  }
  /** A press that leaves the focus where it is may be about what they write, such as one on the app's menu. */
  const onPressElsewhere = ({ target, defaultPrevented }: Event): void => {
    if (!defaultPrevented && !isSheetElement(host, target)) leave()
  }
  const onFocus = ({ target }: Event): void => {
    if (isSheetElement(host, target)) setDisabled(false)
    else leave()
  }
  const { ownerDocument } = host
  ownerDocument.addEventListener("pointerdown", onPress, true)
  ownerDocument.addEventListener("mousedown", onPressElsewhere)
  ownerDocument.addEventListener("focusin", onFocus, true)
  // Before all else that a page does at its end.
  addEventListener("pagehide", leave, true)
  return {
    dispose() {
      ownerDocument.removeEventListener("pointerdown", onPress, true)
      ownerDocument.removeEventListener("mousedown", onPressElsewhere)
      ownerDocument.removeEventListener("focusin", onFocus, true)
      removeEventListener("pagehide", leave, true)
    }
  }
}
