/*
 * Shows one panel row for choosing a background. A picture or a colour goes to onChange as a new
 * background, and the caller wraps it into an intent for its own scope, one slide or the deck. A
 * colour is previewed while it is tried and passed on once chosen. The reframe button appears only
 * while the present background is an image.
 */
import type { ColorChoice } from "#shared/records/presentations/choices.ts"
import type { IntentOf } from "#shared/records/presentations/PresentationIntent.ts"
import type {
  SlideBackground,
  SlideState
} from "#shared/records/presentations/PresentationState.ts"
import { IconCrop, IconImagePlus } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ColorButton } from "../colors/ColorButton.tsx"
import { ColorPicker } from "../colors/ColorPicker.tsx"
import { usePresentationColorPreview } from "../colors/preview/colorPreview.ts"
import { usePictureChoice } from "../insert/usePictureChoice.ts"
import { ToolButton } from "../tools/ToolButton.tsx"
import { PanelRow } from "./PanelSection.tsx"

interface BackgroundRowProps {
  readonly slide: Pick<SlideState, "width" | "height">
  /** Null where slides differ. */
  readonly background: SlideBackground | null
  /**
   * Takes what an intent carries, which differs from the stored background: a picture is sent as
   * kind picture but read back as kind image.
   */
  readonly onChange: (background: IntentOf<"slide.background">["background"]) => unknown
  /** Shows the picture for somebody to move it. */
  readonly onReframe: () => void
}

/** A colour or a picture behind everything. */
export function BackgroundRow({ slide, background, onChange, onReframe }: BackgroundRowProps) {
  const t = useTranslations("SlidePanel")
  const choosePicture = usePictureChoice()
  const { previewColorOn } = usePresentationColorPreview()
  // The stored colour is a bare hex value, so it is wrapped for the picker. An image, or slides
  // that differ, leave null.
  const color: ColorChoice | null =
    background?.kind === "color" ? { kind: "srgb", hex: background.color } : null
  // The choice can end without a picture, and then nothing is changed.
  const takePicture = async (): Promise<void> => {
    const chosen = await choosePicture(slide)
    if (chosen) await onChange({ kind: "picture", ...chosen })
  }
  return (
    <PanelRow label={t("background")}>
      {background?.kind === "image" && (
        <ToolButton icon={IconCrop} label={t("background_reframe")} onClick={onReframe} />
      )}
      <ToolButton
        icon={IconImagePlus}
        label={t("background_picture")}
        onClick={() => void takePicture()}
      />
      <ColorPicker
        color={color}
        noneLabel={t("as_template")}
        onPreview={(tried) => previewColorOn(null, tried && { color: tried, target: "fill" })}
        onChange={(chosen) =>
          onChange(chosen ? { kind: "color", color: chosen } : { kind: "none" })
        }
      >
        <ColorButton label={t("background_color")} color={color} />
      </ColorPicker>
    </PanelRow>
  )
}
