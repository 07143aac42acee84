/*
 * Keeps one grid mounted for a workbook and ties it to the autosave and to the component's
 * listener. An effect waits for the layout, mounts, publishes the grid in `mountedRef` and
 * attaches the autosave. From then on changes go to the listener first and then to be recorded.
 * Cleanup ends an open cell edit, remembers the position and either waits for the autosave to
 * leave or detaches at once. A second effect changes the theme in place.
 */
import { type RefObject, useEffect } from "react"
import { getManualChangeActions } from "#engines/spreadsheet/index.ts"
import { useIsDark, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { getSpreadsheetCellContentFromUniverCellData } from "../conversion/univerCells.ts"
import type { GridTheme } from "../grid/look/theme.ts"
import { waitForContainerLayout } from "../grid/waitForContainerLayout.ts"
import type { SpreadsheetListener } from "../mount/listenToGrid.ts"
import type { GridPosition, MountedSpreadsheet } from "../mount/MountedSpreadsheet.ts"
import { mountSpreadsheet } from "../mount/mountSpreadsheet.ts"
import type { LoadedSpreadsheet } from "../reading/loadSpreadsheet.ts"
import type { SpreadsheetAutosave } from "../saving/SpreadsheetAutosave.ts"
import { lastPositions } from "./lastPositions.ts"
import type { SpreadsheetAction } from "./SpreadsheetAction.ts"
import { useBlockedEdit } from "./useBlockedEdit.ts"

interface GridListener extends Pick<
  SpreadsheetListener,
  | "onRendered"
  | "onLayoutChange"
  | "onCellEditChange"
  | "onSelectionChange"
  | "onSelectionMoveRequest"
> {
  /**
   * Comes once after mounting and then with layout changes, also when the sheet is still the same.
   */
  onPositionChange(position: GridPosition): void
  /** People or formulas have put something else into cells. */
  onContentChange(): void
  onAction(action: SpreadsheetAction): void
}

interface MountOptions {
  /** The same for all versions of the workbook. */
  readonly id: string
  readonly load: LoadedSpreadsheet
  readonly autosave: SpreadsheetAutosave
  readonly isEditable: boolean
  readonly containerRef: RefObject<HTMLElement | null>
  /** Has the grid from when it is there until it goes. */
  readonly mountedRef: RefObject<MountedSpreadsheet | null>
  /**
   * May be a new object in each rendering, as it is read at the time of an event.
   */
  readonly listener: GridListener
}

/**
 * Takes the colour from the computed style, so the container has to be in the page with its
 * present theme.
 */
const readTheme = (container: Element, isDark: boolean): GridTheme => ({
  isDark,
  cornerColor: getComputedStyle(container).backgroundColor
})

/** Shows a workbook in a grid, and hands on what people change there to be saved. */
export function useMountedSpreadsheet({
  id,
  load,
  autosave,
  isEditable,
  containerRef,
  mountedRef,
  listener
}: MountOptions): void {
  const isDark = useIsDark()
  const tellBlocked = useBlockedEdit(isEditable)
  const isEditableNow = useSivoStableCallback(() => isEditable)
  const isDarkNow = useSivoStableCallback(() => isDark)
  // The grid's effect depends on this function and not on the listener, so a new listener doesn't
  // cost a new mount.
  const getListener = useSivoStableCallback(() => listener)
  useEffect(() => {
    // Does nothing before the grid is there, since mounting reads the theme by itself. A later
    // change reaches the living grid, which keeps its state.
    if (containerRef.current) mountedRef.current?.setTheme(readTheme(containerRef.current, isDark))
  }, [containerRef, isDark, mountedRef])
  useEffect(() => {
    const container = containerRef.current
    if (!container) return undefined
    let mounted: MountedSpreadsheet | undefined
    let isCurrent = true
    // Empty until the first position, so opening a workbook doesn't count as switching tabs. If
    // "Costs" opens first, nothing is reported. If "Sales" follows, the action names "Costs" as
    // the previous sheet.
    let shownSheet = ""
    const showPosition = (position: GridPosition): void => {
      if (shownSheet !== "" && shownSheet !== position.sheetName) {
        getListener().onAction({
          action: "tab_switched",
          previous_sheet_name: shownSheet,
          sheet_name: position.sheetName
        })
      }
      shownSheet = position.sheetName
      getListener().onPositionChange(position)
    }
    /** Before it has drawn, the grid isn't where it was left. */
    let isPlaced = false
    let isReverting = false
    /** The file can't hold the edit: it alone is taken back, once the grid is done with it. */
    const revert = (reason: string): void => {
      // Rejections that come before the undo has finished are folded into the first.
      if (isReverting) return
      isReverting = true
      queueMicrotask(() => {
        mounted?.undo()
        isReverting = false
        autosave.reportRejected(reason)
      })
    }
    const mount = async (): Promise<void> => {
      await waitForContainerLayout(container)
      // The component may have gone, or another workbook come, during the wait.
      if (!isCurrent) return
      // The theme and the last position are read here, after the wait, so a change in between is
      // taken in.
      mounted = mountSpreadsheet({
        ...load,
        container,
        ...readTheme(container, isDarkNow()),
        position: lastPositions.get(id),
        listener: {
          isEditable: isEditableNow,
          getEditEvidence: autosave.getEditEvidence,
          onRendered() {
            isPlaced = true
            getListener().onRendered()
          },
          onLayoutChange() {
            // A layout event during mounting finds no grid yet. The call after mounting makes up
            // for it.
            if (mounted) showPosition(mounted.getPosition())
            getListener().onLayoutChange()
          },
          onCellEditChange(isEditing) {
            getListener().onCellEditChange(isEditing)
            autosave.keepSoon()
          },
          onSelectionChange: (change) => getListener().onSelectionChange(change),
          onSelectionMoveRequest: (direction) => getListener().onSelectionMoveRequest(direction),
          onBlockedEdit: tellBlocked,
          // Results of formulas have a method of their own in the autosave, apart from the edits
          // that people make.
          onCalculated(changes) {
            getListener().onContentChange()
            autosave.recordResults(changes)
          },
          onWorkbookChange(changes) {
            getListener().onContentChange()
            try {
              autosave.record(changes)
            } catch (error) {
              // A RangeError takes the edit back. Anything else isn't about its size and is thrown
              // on.
              if (!(error instanceof RangeError)) throw error
              revert("edit-too-large")
            }
          },
          onWorkbookChangeRejected: revert,
          onManualChange(changes) {
            // The second argument finds a sheet by name and returns a reader for its cells. With
            // no such sheet the reader passes undefined to the conversion.
            const actions = getManualChangeActions(changes, (name) => {
              const sheet = mounted?.patchSource.getWorksheet(name)
              return (row, column) =>
                getSpreadsheetCellContentFromUniverCellData(sheet?.getCellData(row, column))
            })
            for (const action of actions) getListener().onAction(action)
          }
        }
      })
      // Filled before the listener hears of the position, so a handler that reads the ref finds
      // the grid.
      mountedRef.current = mounted
      showPosition(mounted.getPosition())
      autosave.attach(mounted)
    }
    void mount()
    return () => {
      isCurrent = false
      // Cleared first, so handlers that are called during the steps below find no grid. `leaving`
      // keeps it for the cleanup itself.
      mountedRef.current = null
      if (!mounted) return
      const leaving = mounted
      // Has to come while the autosave is still attached, so that a change from the open cell can
      // still be recorded.
      leaving.endCellEdit()
      // A grid that never drew would overwrite the remembered place with one where nobody had
      // been.
      if (isPlaced) lastPositions.set(id, leaving.getPosition())
      // React has taken the container out of the page when the component is gone, but leaves it
      // there when a dependency has changed. In the first case the grid lives on until `leave` has
      // settled, and is disposed even if that fails.
      if (isPlaced && !container.isConnected) {
        void autosave.leave().finally(() => leaving.dispose())
        return
      }
      // Another grid takes its place.
      autosave.detach()
      leaving.dispose()
    }
  }, [
    autosave,
    containerRef,
    getListener,
    id,
    isDarkNow,
    isEditableNow,
    load,
    mountedRef,
    tellBlocked
  ])
}
