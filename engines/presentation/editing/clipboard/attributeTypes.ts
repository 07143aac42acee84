import { isPresetShape } from "../../drawing/shapes/presets/PresetDefinition.ts"

/** The value as this file writes it; undefined for one that isn't allowed. */
type AttributeType = (value: string) => string | undefined

const LARGEST = 2_147_483_647

const matching =
  (pattern: RegExp): AttributeType =>
  (value) =>
    pattern.test(value) ? value : undefined

const whole =
  (smallest: number, largest: number): AttributeType =>
  (value) => {
    const number = /^-?\d{1,15}$/.test(value) ? Number(value) : NaN
    return number >= smallest && number <= largest ? value : undefined
  }

/** In thousandths. Strict files write "50%". */
const percent = (smallest: number, largest: number): AttributeType => {
  const judge = whole(smallest, largest)
  return (value) => {
    const [, share] = /^(-?\d{1,9}(?:\.\d{1,9})?)%$/.exec(value) ?? []
    return judge(share === undefined ? value : `${Math.round(Number(share) * 1000)}`)
  }
}

const GUID = /^\{[\dA-F]{8}(?:-[\dA-F]{4}){3}-[\dA-F]{12}\}$/

/** Programs that show decks count in 32 bits, whatever the standard says of places and sizes. */
export const MAX_COORDINATE = LARGEST

/** By the names that the rules have for them. */
export const ATTRIBUTE_TYPES: ReadonlyMap<string, AttributeType> = new Map(
  Object.entries<AttributeType>({
    text: (value) => value,
    bool: matching(/^(?:0|1|true|false)$/),
    id: whole(0, 4_294_967_295),
    int: whole(-LARGEST, LARGEST),
    positiveInt: whole(0, LARGEST),
    byte: whole(-128, 127),
    place: whole(-MAX_COORDINATE, MAX_COORDINATE),
    size: whole(0, MAX_COORDINATE),
    styleIndex: whole(0, 1100),
    lineWidth: whole(0, 20_116_800),
    margin: whole(0, 51_206_400),
    indent: whole(-51_206_400, 51_206_400),
    level: whole(0, 8),
    columns: whole(1, 16),
    span: whole(1, 1000),
    startAt: whole(1, 32_767),
    fontSize: whole(100, 400_000),
    kerning: whole(0, 400_000),
    letterSpacing: whole(-400_000, 400_000),
    spacingPoints: whole(0, 158_400),
    turn: whole(0, 21_599_999),
    halfTurn: whole(0, 10_800_000),
    percent: percent(-LARGEST, LARGEST),
    positivePercent: percent(0, LARGEST),
    share: percent(0, 100_000),
    signedShare: percent(-100_000, 100_000),
    spacing: percent(0, 13_200_000),
    fontScale: percent(1000, 100_000),
    bulletSize: percent(25_000, 400_000),
    /** In thousandths of a second. */
    time: (value) => (value === "indefinite" ? value : whole(0, LARGEST)(value)),
    decimal: matching(/^-?\d{1,15}(?:\.\d{1,15})?$/),
    hex: matching(/^[\dA-F]{6}$/i),
    panose: matching(/^[\dA-F]{20}$/i),
    language: matching(/^[\w-]{0,84}$/),
    guid: (value) => matching(GUID)(value.toUpperCase()),
    /** Their names are looked up where they are used. */
    guide: matching(/^(?:-?\d{1,15}|\w{1,100})$/),
    formula: matching(/^[-+*/?:\w ]{1,500}$/),
    shape: (value) => (isPresetShape(value) ? value : undefined),
    table: matching(
      /^http:\/\/(?:schemas\.openxmlformats\.org\/drawingml\/2006|purl\.oclc\.org\/ooxml\/drawingml)\/table$/
    ),
    link: matching(/./),
    /** Only an action leads to no page. */
    page: (value) => value,
    action: matching(
      /^(?:|ppaction:\/\/(?:noaction|hlinkshowjump\?jump=(?:nextslide|previousslide|firstslide|lastslide|lastslideviewed|endshow)))$/
    )
  })
)

export const isTableStyleId = (value: string): boolean => GUID.test(value.trim().toUpperCase())
