/*
 * Shows one picture of a list in a dialog that nearly fills the window. The caller holds the
 * index: `turn` only asks for another one, which comes back as a prop. `ZoomedPicture` works out
 * the scale at which the picture fits and multiplies it by the zoom from `useImageZoom`. Its key
 * is the index, so each turn starts again at the lowest zoom. The dialog is open as long as it is
 * mounted, so `onClose` has to make the caller remove it.
 */
import { useState, type KeyboardEvent, type ReactNode } from "react"
import {
  IconChevronLeftSm,
  IconChevronRightSm,
  IconCircleMinus,
  IconCirclePlus,
  runsRightToLeft,
  SivoButton,
  SivoDialog,
  SivoDialogContent,
  SivoDialogTitle
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useImageZoom, ZOOM_LEVELS } from "./useImageZoom.ts"

export interface ViewedPicture {
  readonly src: string
  readonly alt: string
}

interface PictureViewerProps {
  readonly pictures: readonly ViewedPicture[]
  /**
   * Has to point into `pictures`: the title and the image use the picture there without a check.
   */
  readonly index: number
  readonly onIndexChange: (index: number) => void
  readonly onClose: () => void
  /** What gets the focus in the end; without it, what had it before. */
  readonly getReturnTarget?: () => HTMLElement | null | undefined
}

/** Pictures as large as the window allows, and larger. */
export function PictureViewer(props: PictureViewerProps) {
  const { pictures, index, onIndexChange, onClose, getReturnTarget } = props
  const t = useTranslations("GeneratedInterface.picture")
  const picture = pictures[index]!
  const hasSeveral = pictures.length > 1
  // Past either end there is no picture, so a step there does nothing, whether it comes from a key
  // or a button.
  const turn = (by: number) => {
    if (pictures[index + by]) onIndexChange(index + by)
  }
  // The arrows follow the reading direction: from the second picture, the right arrow leads to the
  // third, or to the first where text runs from right to left.
  const turnByKey = (event: KeyboardEvent<HTMLElement>) => {
    const isRightToLeft = runsRightToLeft(event.currentTarget)
    if (event.key === "ArrowRight") turn(isRightToLeft ? -1 : 1)
    if (event.key === "ArrowLeft") turn(isRightToLeft ? 1 : -1)
  }
  return (
    <SivoDialog open onOpenChange={(isOpen) => !isOpen && onClose()}>
      <SivoDialogContent
        size="lg"
        aria-describedby={undefined}
        className="h-[calc(100dvh-48px)] w-[calc(100vw-48px)]"
        onKeyDown={hasSeveral ? turnByKey : undefined}
        onCloseAutoFocus={(event) => {
          const target = getReturnTarget?.()
          // Without a target the event goes on, and the dialog returns the focus in its own way.
          if (!target) return
          // Has to come with the focus call below, or the dialog would move the focus as well.
          event.preventDefault()
          target.focus({ preventScroll: true })
        }}
      >
        <SivoDialogTitle className="truncate px-5 pt-4 pe-14 pb-3 text-ui-md leading-5">
          {picture.alt}
        </SivoDialogTitle>
        <ZoomedPicture key={index} picture={picture}>
          {hasSeveral && (
            <>
              <SivoButton
                variant="ghost"
                mode="icon-only"
                icon={IconChevronLeftSm}
                aria-label={t("previous")}
                aria-disabled={index === 0}
                onClick={() => turn(-1)}
              />
              <span className="text-ui-xs text-muted">
                {index + 1} / {pictures.length}
              </span>
              <SivoButton
                variant="ghost"
                mode="icon-only"
                icon={IconChevronRightSm}
                aria-label={t("next")}
                aria-disabled={index === pictures.length - 1}
                onClick={() => turn(1)}
              />
            </>
          )}
        </ZoomedPicture>
      </SivoDialogContent>
    </SivoDialog>
  )
}

interface ZoomedPictureProps {
  readonly picture: ViewedPicture
  /** Further buttons below. */
  readonly children: ReactNode
}

function ZoomedPicture({ picture, children }: ZoomedPictureProps) {
  const t = useTranslations("GeneratedInterface.picture")
  // The hook measures through `setArea` and `setPicture`, so both have to be the refs of the
  // elements below.
  const { setArea, setPicture, areaSize, level, zoom, zoomTo } = useImageZoom()
  // Unknown until the picture has loaded; up to then it gets no size from here.
  const [natural, setNatural] = useState<{ width: number; height: number }>()
  // A picture of 2000 by 1000 in an area of 1000 by 800 gets the least of 0.5, 0.8 and 1, so 0.5;
  // at zoom 2 it is 2000 wide again. The 1 keeps small pictures from being enlarged before anyone
  // zooms.
  const scale =
    natural && areaSize
      ? Math.min(areaSize.width / natural.width, areaSize.height / natural.height, 1)
      : 0
  return (
    <>
      <div
        ref={setArea}
        className="flex min-h-0 flex-1 overflow-auto bg-muted [scrollbar-gutter:stable]"
      >
        {/* A press is a second way: the buttons below do the same. */}
        <img
          ref={setPicture}
          src={picture.src}
          alt={picture.alt}
          onLoad={({ currentTarget: { naturalWidth, naturalHeight } }) =>
            // A drawing may have no size of its own.
            setNatural({ width: naturalWidth || 800, height: naturalHeight || 600 })
          }
          onClick={(event) => zoomTo(level === 0 ? 2 : 0, event)}
          style={
            natural && {
              width: natural.width * scale * zoom,
              height: natural.height * scale * zoom
            }
          }
          className={`m-auto max-w-none shrink-0 ${level === 0 ? "cursor-zoom-in" : "cursor-zoom-out"}`}
        />
      </div>
      <div className="flex items-center justify-center gap-1 px-4 py-2">
        {children}
        <SivoButton
          variant="ghost"
          mode="icon-only"
          icon={IconCircleMinus}
          aria-label={t("smaller")}
          aria-disabled={level === 0}
          onClick={() => zoomTo(level - 1)}
        />
        <SivoButton
          variant="ghost"
          mode="icon-only"
          icon={IconCirclePlus}
          aria-label={t("larger")}
          aria-disabled={level === ZOOM_LEVELS.length - 1}
          onClick={() => zoomTo(level + 1)}
        />
      </div>
    </>
  )
}
