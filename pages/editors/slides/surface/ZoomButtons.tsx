/*
 * Draws the zoom buttons from the state and functions it is handed, and keeps no zoom of its own.
 */
import {
  IconMagnifierMinus,
  IconMagnifierPlus,
  SivoButton
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ToolButton } from "../tools/ToolButton.tsx"
import type { Zoom } from "./useZoom.ts"

export function ZoomButtons({ zoom: { zoom, canStep, step, fit } }: { readonly zoom: Zoom }) {
  const t = useTranslations("Slides.zoom")
  // Each outer button asks canStep about the same direction that it steps in, so it is disabled
  // where that step can't be taken. The middle one shows the zoom and fits the slide when pressed;
  // its least width and even digits keep the buttons from shifting as the number changes.
  return (
    <div
      role="group"
      aria-label={t("label")}
      className="flex shrink-0 items-center"
      // The keys go on with what was being done.
      onMouseDown={(event) => event.preventDefault()}
    >
      <ToolButton
        size="xs"
        icon={IconMagnifierMinus}
        label={t("out")}
        isDisabled={!canStep(-1)}
        onClick={() => step(-1)}
      />
      <SivoButton
        variant="ghost"
        size="xs"
        className="min-w-11 px-1 tabular-nums"
        title={t("fit")}
        onClick={fit}
      >
        {t("value", { zoom })}
      </SivoButton>
      <ToolButton
        size="xs"
        icon={IconMagnifierPlus}
        label={t("in")}
        isDisabled={!canStep(1)}
        onClick={() => step(1)}
      />
    </div>
  )
}
