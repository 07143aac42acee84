/*
 * Supplies what the library lists show when they have no rows to offer: skeletons during loading,
 * and a message when nothing is found. LoadingRows picks a look from `kinds` and wraps each copy
 * in a RollingRow, which opens it from zero height, later the further down it stands.
 */
import { useLayoutEffect, useRef, type ReactNode } from "react"
import { SivoCommandItem, SivoLoader, useMediaQuery } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { SelectionLayoutDisplay } from "./ChatInputPanel.tsx"
import { DocumentSkeletonItem } from "./DocumentSelectionItem.tsx"
import { LabelPlaceholder } from "./LabelPlaceholder.tsx"
import { LibraryItemDisplay } from "./LibraryItemDisplay.tsx"

/**
 * `satisfies` checks that each entry is a component without props, yet keeps the exact keys, from
 * which LoadingRowsProps takes its `kind`.
 */
const kinds = {
  spinner: () => (
    <SelectionLayoutDisplay disabled>
      <SivoLoader size="xs" aria-hidden />
      <span className="flex-1">
        <LabelPlaceholder />
      </span>
    </SelectionLayoutDisplay>
  ),
  library: () => <LibraryItemDisplay placeholder label="" />,
  document: DocumentSkeletonItem
} as const satisfies Readonly<Record<string, () => ReactNode>>

export interface LoadingRowsProps {
  readonly kind: keyof typeof kinds
  readonly length: number
}

/** Rows of a command list that is still to come. They roll in one after another. */
function LoadingRows({ kind, length }: LoadingRowsProps) {
  const Row = kinds[kind]
  return Array.from({ length }, (_, position) => (
    <RollingRow key={position} position={position}>
      <Row />
    </RollingRow>
  ))
}

const ROLL_MS = 100
/**
 * Longer than a roll, so a row is fully open before the next begins. The row at position 2 waits
 * 300 ms and is open at 400 ms.
 */
const ROLL_APART_MS = 150

function RollingRow({
  position,
  children
}: {
  readonly position: number
  readonly children: ReactNode
}) {
  const t = useTranslations("Chat.files.document_library")
  const row = useRef<HTMLDivElement>(null)
  const isStill = useMediaQuery("(prefers-reduced-motion: reduce)")
  // A layout effect runs before the browser paints, so the row isn't seen at full height first.
  // That height is measured before the animation starts, as its end point.
  useLayoutEffect(() => {
    // "backwards" holds the height at zero during the delay; without it, later rows would stand
    // open until their turn and then collapse. With reduced motion the duration is 0 and the rows
    // are there at once.
    const animation = row.current?.animate(
      { height: ["0", `${row.current.offsetHeight}px`] },
      isStill ? 0 : { duration: ROLL_MS, delay: ROLL_APART_MS * position, fill: "backwards" }
    )
    // Cancelling gives the row its natural height back, so a second run of the effect doesn't
    // measure one that is half open.
    return () => animation?.cancel()
  }, [isStill, position])
  // The position is part of the value, which keeps the loading items apart from each other.
  return (
    <div ref={row} className="overflow-clip">
      <SivoCommandItem
        disabled
        aria-label={t("loading")}
        value={`loading ${position}`}
        className="p-0 aria-disabled:opacity-100"
      >
        {children}
      </SivoCommandItem>
    </div>
  )
}

const LIBRARIES = 5

export const LibrariesSkeleton = () => <LoadingRows kind="library" length={LIBRARIES} />

export function NoLibrariesFound() {
  const t = useTranslations("Chat.files.document_library")
  return <p className="p-4 text-center text-ui-sm text-muted">{t("no_libraries_found")}</p>
}
