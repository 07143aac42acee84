/*
 * Offers the colour themes as a row of icon toggles. The section translates the entries of
 * `COLOR_THEMES`, and the inner component reads and sets the theme through `useSivoTheme`, so it
 * keeps no state of its own.
 */
import {
  SivoToggleGroup,
  SivoToggleGroupItem,
  SivoTooltip,
  SivoTooltipContent,
  SivoTooltipTrigger,
  useSivoTheme,
  type IconComponent,
  type SivoThemeSource
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { COLOR_THEMES } from "./colorThemes.ts"

export function AccountMenuThemeSection() {
  const t = useTranslations("AccountMenu.theme")
  // Done while rendering, so the labels follow the language.
  const options = COLOR_THEMES.map(({ theme, Icon, labelKey }) => ({
    icon: Icon,
    label: t(labelKey),
    theme
  }))
  return <AccountMenuTheme label={t("label")} options={options} />
}

interface AccountMenuThemeProps {
  readonly label: string
  readonly options: readonly {
    readonly icon: IconComponent
    readonly label: string
    readonly theme: SivoThemeSource
  }[]
}

/**
 * The icons carry no text, so each label is used twice: as the accessible name of its toggle and
 * as its tooltip.
 */
function AccountMenuTheme({ label, options }: AccountMenuThemeProps) {
  const { theme, setTheme } = useSivoTheme()
  // The toggle group reports a plain string. Looking it up gives back a typed theme, and a value
  // that matches no option leaves the theme as it is.
  const choose = (chosen: string) => {
    const option = options.find(({ theme }) => theme === chosen)
    if (option) setTheme(option.theme)
  }
  return (
    <div className="flex items-center justify-between gap-2 ps-2">
      {label}
      <SivoToggleGroup aria-label={label} value={theme} onValueChange={choose}>
        {options.map(({ icon: Icon, label, theme }) => (
          <SivoTooltip key={theme}>
            {/* The item tells its own state; the tooltip's would take its place. */}
            <SivoTooltipTrigger asChild>
              <span>
                <SivoToggleGroupItem value={theme} aria-label={label}>
                  <Icon size={16} aria-hidden />
                </SivoToggleGroupItem>
              </span>
            </SivoTooltipTrigger>
            <SivoTooltipContent>{label}</SivoTooltipContent>
          </SivoTooltip>
        ))}
      </SivoToggleGroup>
    </div>
  )
}
