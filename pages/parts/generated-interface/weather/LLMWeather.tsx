/*
 * Draws a weather card whose temperatures the reader can switch between Celsius and Fahrenheit.
 * The condition picks a glyph and, for some, a layer of moving particles behind the text. One
 * observer on the card decides whether things move: it sets an attribute on the card and a flag on
 * the glyph. All temperatures pass through one writer, so the main figure, high and low change
 * unit together.
 */
import { useRef, useState, type ComponentType } from "react"
import { getOwn } from "#shared/helpers/values/getOwn.ts"
import {
  cn,
  SivoCard,
  SivoFlex,
  SivoGrid,
  SivoTabs,
  SivoTabsList,
  SivoTabsTrigger,
  SivoTypography
} from "../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import type { Metric } from "../components/LLMStatisticCard.tsx"
import type { OwnProps } from "../components/OwnProps.ts"
import { writeFigure } from "../components/writeFigure.ts"
import { CloudGlyph, FogGlyph, RainGlyph, SnowGlyph, StormGlyph, SunGlyph } from "./glyphs.tsx"
import { convertTemperature, UNIT_OPTIONS, type TemperatureUnit } from "./temperature.ts"
import { useIsNearViewport } from "./useIsNearViewport.ts"
import { WeatherLayer, type WeatherLayerKind } from "./WeatherLayer.tsx"
import "./weather.css"

interface Condition {
  readonly Glyph: ComponentType<{ readonly isAnimated?: boolean }>
  readonly layer?: WeatherLayerKind
}

/**
 * Has a name of its own because it is also the fallback for conditions that are not in the table.
 */
const cloudy: Condition = { Glyph: CloudGlyph }
/**
 * Keys are in lower case, since the condition is lowered before the lookup.
 */
const conditions: Readonly<Record<string, Condition>> = {
  sunny: { Glyph: SunGlyph },
  clear: { Glyph: SunGlyph },
  cloudy,
  fog: { Glyph: FogGlyph },
  rain: { Glyph: RainGlyph, layer: "rain" },
  storm: { Glyph: StormGlyph, layer: "storm" },
  snow: { Glyph: SnowGlyph, layer: "snow" },
  wind: { Glyph: CloudGlyph, layer: "wind" }
}

interface LLMWeatherProps extends OwnProps {
  readonly location: string
  readonly condition: string
  readonly temperature: number
  /** Of all temperatures given. */
  readonly unit?: TemperatureUnit | undefined
  readonly high?: number | undefined
  readonly low?: number | undefined
  readonly description?: string | undefined
  readonly metrics?: readonly Metric[] | undefined
}

/**
 * Only the id and the classes are passed on to the card from the shared props.
 */
export function LLMWeather(props: LLMWeatherProps) {
  const { location, condition, temperature, unit: given = "celsius", high, low } = props
  const { description, metrics, id, className } = props
  const t = useTranslations("GeneratedInterface.weather")
  const locale = useLocale()
  const card = useRef<HTMLDivElement>(null)
  const isNear = useIsNearViewport(card)
  // The given unit is just the start. If the prop changes later, the reader's choice stays, while
  // values are then converted from the new unit.
  const [unit, setUnit] = useState(given)
  // "Rain" finds the rain entry. "Hail" finds none and shows a cloud without particles, though its
  // own word still appears when there is no description.
  const { Glyph, layer } = getOwn(conditions, condition.toLowerCase()) ?? cloudy
  // Conversion starts from the given value each time, so switching back and forth adds up no
  // rounding: 21 °C shows as 70°, and then as 21° again.
  const write = (value: number) => {
    // What rounds to 0 from below is no "-0".
    const degrees = Math.round(convertTemperature(value, given, unit)) || 0
    return `${degrees.toLocaleString(locale)}°`
  }
  // The check is against undefined, so a high or low of 0 is still shown.
  const facts = [
    high !== undefined && t("high", { temperature: write(high) }),
    low !== undefined && t("low", { temperature: write(low) })
  ].filter((fact) => fact !== false)
  // While the card is far away the attribute is undefined and React leaves it out, rather than
  // writing "false". The isolate class gives the card its own stacking context, which keeps the
  // layer's negative z-index from putting it behind the card.
  return (
    <SivoCard
      ref={card}
      id={id}
      data-llm-ui-fluid
      data-weather-animated={isNear || undefined}
      className={cn("@container relative isolate min-w-0 overflow-hidden p-4", className)}
    >
      {layer && <WeatherLayer kind={layer} />}
      <SivoFlex alignItems="start" justifyContent="between" gap={3}>
        <SivoFlex alignItems="center" gap={3} className="min-w-0">
          <Glyph isAnimated={isNear} />
          <div className="min-w-0">
            <SivoTypography tag="div" size="2xl" weight="bold">
              {write(temperature)}
            </SivoTypography>
            <SivoTypography tag="div" size="sm" weight="medium" className="wrap-anywhere">
              {location}
            </SivoTypography>
          </div>
        </SivoFlex>
        <WeatherUnitToggle unit={unit} onSelect={setUnit} />
      </SivoFlex>
      <div className="mt-2">
        <SivoTypography
          size="xs"
          variant="muted"
          className="inline-block max-w-full wrap-anywhere first-letter:uppercase"
        >
          {description ?? condition}
        </SivoTypography>
        <WeatherFacts facts={facts} />
      </div>
      {metrics && metrics.length > 0 && <WeatherMetrics metrics={metrics} />}
    </SivoCard>
  )
}

/**
 * The text is the key, so facts must differ from each other. The dots are hidden from screen
 * readers.
 */
function WeatherFacts({ facts }: { readonly facts: readonly string[] }) {
  return facts.map((fact) => (
    <SivoTypography key={fact} size="xs" variant="muted" weight="medium">
      <SivoTypography aria-hidden variant="muted" weight="semibold">
        {" · "}
      </SivoTypography>
      {fact}
    </SivoTypography>
  ))
}

interface WeatherUnitToggleProps {
  readonly unit: TemperatureUnit
  readonly onSelect: (unit: TemperatureUnit) => void
}

/**
 * The cast holds because the tabs are made from UNIT_OPTIONS alone, so no other value can be
 * selected.
 */
export function WeatherUnitToggle({ unit, onSelect }: WeatherUnitToggleProps) {
  const t = useTranslations("GeneratedInterface.weather")
  return (
    <SivoTabs
      variant="segmented"
      aria-label={t("unit")}
      value={unit}
      onValueChange={(value) => onSelect(value as TemperatureUnit)}
    >
      <SivoTabsList>
        {UNIT_OPTIONS.map(({ value, label }) => (
          <SivoTabsTrigger key={value} value={value}>
            {label}
          </SivoTabsTrigger>
        ))}
      </SivoTabsList>
    </SivoTabs>
  )
}

export function WeatherMetrics({ metrics }: { readonly metrics: readonly Metric[] }) {
  return (
    <SivoGrid columns={4} gap={3} className="mt-3 @max-[640px]:grid-cols-2">
      {metrics.map(({ label, value }) => (
        <div key={`${label}:${value}`} className="min-w-0">
          <SivoTypography tag="div" size="xs" variant="muted" className="wrap-anywhere">
            {label}
          </SivoTypography>
          <SivoTypography tag="div" size="sm" weight="medium" className="wrap-anywhere">
            {writeFigure(value)}
          </SivoTypography>
        </div>
      ))}
    </SivoGrid>
  )
}
