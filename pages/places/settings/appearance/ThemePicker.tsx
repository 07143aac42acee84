/*
 * Shows the theme sources as radio choices, each under a small drawing of a window. The chosen
 * theme comes from useSivoTheme and goes back through setTheme, so nothing is kept here. Preview
 * draws the window for one source and Lines fills its panes with bars that stand for text.
 */
import {
  cn,
  SivoRadio,
  SivoRadioContainer,
  SivoRadioGroup,
  SivoRadioLabel,
  useSivoTheme,
  type SivoThemeSource
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/**
 * The order here is the order on screen, and each entry is also the key of its label.
 */
const themes: readonly SivoThemeSource[] = ["light", "dark", "system"]

/** Each choice shows a small window in its colours. */
export function ThemePicker() {
  const t = useTranslations("settings.appearance.theme")
  const { theme, setTheme } = useSivoTheme()
  return (
    <SivoRadioGroup
      aria-label={t("title")}
      value={theme}
      onValueChange={(value) => setTheme(value as SivoThemeSource)}
      className="flex-row gap-4 pt-1 pb-4.5"
    >
      {themes.map((source) => (
        <SivoRadioContainer
          key={source}
          className="flex w-auto min-w-0 flex-1 flex-col items-stretch gap-2"
        >
          <Preview source={source} isChosen={theme === source} />
          <span className="flex items-center">
            <SivoRadio value={source} />
            <SivoRadioLabel>{t(source)}</SivoRadioLabel>
          </span>
        </SivoRadioContainer>
      ))}
    </SivoRadioGroup>
  )
}

/**
 * Hidden from screen readers, since the radio's label already names the choice. The outline
 * follows the group's value.
 */
function Preview({
  source,
  isChosen
}: {
  readonly source: SivoThemeSource
  readonly isChosen: boolean
}) {
  // "system" is drawn as two halves, light beside dark; "dark" gives one full window. Only a full
  // window has room for the narrow column at its side.
  const sides = source === "system" ? (["light", "dark"] as const) : [source]
  return (
    <span
      aria-hidden
      className={cn(
        "flex h-21 overflow-hidden rounded-md ring-1 ring-darker",
        isChosen && "outline-2 outline-offset-2 outline-focus"
      )}
    >
      {sides.map((side) => (
        <span
          key={side}
          data-theme={side}
          className="flex min-w-0 flex-1 gap-2 bg-desk ps-2.5 pt-2.5"
        >
          {sides.length === 1 && <Lines className="w-8.5 pt-1" />}
          <Lines className="flex-1 rounded-ss-control bg-default p-2.75 ring-1 ring-darker" />
        </span>
      ))}
    </span>
  )
}

/**
 * The colours are CSS variables, so the same bars suit either theme.
 */
function Lines({ className }: { readonly className: string }) {
  return (
    <span className={cn("grid content-start gap-1.5", className)}>
      <span className="h-1 w-3/5 rounded-[1px] bg-(--text-brand)" />
      <span className="h-1 rounded-[1px] bg-(--text-subtle) opacity-55" />
      <span className="h-1 w-4/5 rounded-[1px] bg-(--text-subtle) opacity-55" />
    </span>
  )
}
