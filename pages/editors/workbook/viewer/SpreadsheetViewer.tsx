import { type ReactNode, useEffect, useRef, useState } from "react"
import { formatCellReference } from "#engines/spreadsheet/index.ts"
import { SivoLoaderCentered, useIsDark } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { waitForContainerLayout } from "../grid/waitForContainerLayout.ts"
import { type MountedSpreadsheet, mountSpreadsheet } from "../mount/mountSpreadsheet.ts"
import type { SpreadsheetFile, SpreadsheetLoad } from "./loadSpreadsheet.ts"
import { toRefusalMessage } from "./refusalMessages.ts"
import { useSpreadsheetLoad } from "./useSpreadsheetLoad.ts"

export interface SpreadsheetViewerProps {
  readonly file: SpreadsheetFile
  /** Stands below the reason when a workbook can't be shown. */
  readonly otherWays: ReactNode
}

/** A workbook as its author knows it. */
export function SpreadsheetViewer({ file, otherWays }: SpreadsheetViewerProps) {
  const t = useTranslations("Spreadsheet")
  const load = useSpreadsheetLoad(file)
  if (!load) return <SivoLoaderCentered />
  if (load.status === "refused") {
    return (
      <div className="m-auto flex max-w-full flex-col items-center gap-3 p-4">
        <p role="alert" className="text-ui-sm">
          {toRefusalMessage(t, load.reason)}
        </p>
        {otherWays}
      </div>
    )
  }
  return <SpreadsheetGrid load={load} />
}

function SpreadsheetGrid({
  load
}: {
  readonly load: Extract<SpreadsheetLoad, { status: "loaded" }>
}) {
  const t = useTranslations("Spreadsheet")
  const isDark = useIsDark()
  const containerRef = useRef<HTMLDivElement>(null)
  const [isDrawn, setDrawn] = useState(false)
  const [selected, setSelected] = useState("")
  useEffect(() => {
    const container = containerRef.current
    if (!container) return undefined
    let mounted: MountedSpreadsheet | undefined
    let isCurrent = true
    const mount = async (): Promise<void> => {
      await waitForContainerLayout(container)
      if (!isCurrent) return
      mounted = mountSpreadsheet({
        ...load,
        container,
        isDark,
        cornerColor: getComputedStyle(container).backgroundColor,
        listener: {
          isEditable: () => false,
          onRendered: () => setDrawn(true),
          onLayoutChange() {},
          onCellEditChange() {},
          onSelectionChange({ ranges: [range] }) {
            if (!range || !mounted) return
            const { startRow, startColumn } = range
            const value = mounted.readCell(startRow, startColumn)
            setSelected(`${formatCellReference(startColumn, startRow)} ${value}`)
          },
          onSelectionMoveRequest: () => false,
          onBlockedEdit() {},
          onWorkbookChange() {},
          onWorkbookChangeRejected() {}
        }
      })
    }
    void mount()
    return () => {
      isCurrent = false
      mounted?.dispose()
    }
  }, [isDark, load])
  return (
    <div
      role="application"
      aria-label={t("grid")}
      aria-busy={!isDrawn}
      className="relative min-h-0 flex-1 overflow-hidden"
    >
      {/* The grid is a picture to those who can't see it. */}
      <p role="status" className="sr-only">
        {selected}
      </p>
      <div ref={containerRef} className="absolute inset-0" />
    </div>
  )
}
