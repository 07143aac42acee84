import type { SourceFill } from "#engines/presentation/index.ts"
import type {
  ColorChoice,
  FillChoice,
  TextFormatPatch
} from "#shared/records/presentations/choices.ts"
import type { Diagram } from "./readDiagrams.ts"

/** What a label begins with where the diagram has none yet: it covers its line. */
const USUAL: LabelLook = {
  fill: { kind: "solid", color: { kind: "scheme", scheme: "bg1" } },
  patch: { fontSize: 12 }
}

interface LabelLook {
  readonly fill: FillChoice
  readonly patch: TextFormatPatch
}

/** A new label looks like the others of its diagram. */
export function labelLook({ edges }: Diagram): LabelLook {
  const label = edges.find((edge) => edge.label)?.label
  if (!label) return USUAL
  const run = label.textBody?.paragraphs.flatMap(({ runs }) => runs)[0]?.properties ?? {}
  const color = run.color && labelColor(run.color)
  return {
    fill: labelFill(label.fill),
    patch: {
      fontSize: run.fontSize ?? USUAL.patch.fontSize,
      ...(color && { color }),
      ...(run.typeface !== undefined && { typeface: run.typeface }),
      ...(run.bold !== undefined && { bold: run.bold })
    }
  }
}

function labelFill(fill: SourceFill | undefined): FillChoice {
  if (!fill || fill.kind === "none") return { kind: "none" }
  const color = fill.kind === "solid" ? labelColor(fill.color) : undefined
  return color ? { kind: "solid", color } : USUAL.fill
}

type SourceColor = Extract<SourceFill, { readonly kind: "solid" }>["color"]

/** Undefined for one that is lighter or darker than it is called: nobody could write that down again. */
function labelColor({ transforms = [], ...color }: SourceColor): ColorChoice | undefined {
  if (transforms.some(({ kind }) => kind !== "alpha")) return undefined
  const alpha = transforms.reduce((share, { value }) => (share * value) / 100_000, 1)
  const seen = alpha < 1 ? { alpha } : {}
  if (color.kind === "scheme") return { kind: "scheme", scheme: color.scheme, ...seen }
  const hex = color.kind === "srgb" ? color.hex : color.lastColor
  return hex === undefined ? undefined : { kind: "srgb", hex, ...seen }
}
