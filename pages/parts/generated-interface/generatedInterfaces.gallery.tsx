/*
 * Shows generated interfaces in the gallery: one whole program, and components drawn directly with
 * props that a model might write. The sample data above the sections is shared between them. Among
 * the examples are unusual cases, such as pictures from elsewhere and words too long for their
 * column, so that a change of layout can be judged by eye.
 */
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { SivoFlex } from "../../base/design-system/index.ts"
import { LLMCarousel } from "./carousel/LLMCarousel.tsx"
import type { HostLink } from "./components/createLLMButtonLink.tsx"
import { createLlmComponents } from "./components/createLlmComponents.ts"
import { LLMImage } from "./pictures/LLMImage.tsx"
import { createOpenUiRenderer } from "./program/createOpenUiRenderer.tsx"

/**
 * A plain anchor stands in for the links of a page, both as a button and within text.
 */
const Link: HostLink = ({ children, ...linkProps }) => <a {...linkProps}>{children}</a>
const Llm = createLlmComponents({ ButtonLink: Link, Link })
const Program = createOpenUiRenderer({ ButtonLink: Link, Link, Image: LLMImage })

/**
 * Draws a picture of a given width, 300 high, as a data address, so that the gallery loads nothing
 * for it. The encoding also lets a colour with "#" through, which would otherwise end the address.
 */
const picture = (colour: string, width: number) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="300"><rect width="100%" height="100%" fill="${colour}"/><circle cx="50%" cy="50%" r="80" fill="white" opacity=".4"/></svg>`
  )}`

/**
 * Lines may name parts that are defined further down, as `root` does. `$guests` belongs to the
 * program, not to the template literal, and the slider changes it: 6 guests make 6 * 90, so "540
 * g", and 20 make "1800 g". The empty text in front makes a text of the sum. One place to collect
 * the box has a much longer name than the others, to try the list with it.
 */
const box = `$guests = 6
root = Card([choice, amounts, prices, note], "Your box")
choice = Row([cheeses, details], "xl", "start", "start", true)
cheeses = Checklist("cheeses", ["Fjellost, 12 months", "Brunost", "Gamalost"], ["Brunost"], "Cheeses")
details = Column([guests, cut, place, bread], "md")
guests = Slider("guests", "Guests", 2, 20, 1, $guests)
cut = Select("cut", "Cut", ["wedges", "cubes", "slices"], "wedges")
place = Select("place", "Where you collect it", ["Harbour market", "Market square", "Station", "Kirkegata beside the old cinema", "Farm"])
bread = NumberInput("bread", "Loaves of flatbread", 2, 0, 12, 1)
amounts = Row([total, each], "md", "start", "start", true)
total = StatisticCard("Cheese in all", "" + $guests * 90 + " g", "+90 g a guest", [{label: "Wheels", value: 2}, {label: "Wrapped in", value: "beeswax paper"}])
each = StatisticCard("For each guest", "90 g")
prices = Chart("bar", [{cheese: "Fjellost", price: 4.2}, {cheese: "Brunost", price: 2.9}], "cheese", ["price"], "Price of 100 g", "€")
note = Alert("Gamalost smells through the box.", "A strong one", "warning")`

/**
 * 36 letters three times over: 108 without a space to break at.
 */
const long = "Kristallisationsverzögerungsmaßnahme".repeat(3)
/**
 * The values carry no dates of their own, just the start and end of the whole span. EXCHANGE lies
 * below OURS for three values and above it from the fourth on, 49.9 against 47, so the lines
 * cross.
 */
const prices = {
  startDate: "2024-01-01",
  endDate: "2024-12-01",
  values: { OURS: [46, 46, 46.5, 47, 48.5, 49], EXCHANGE: [44.1, 44.8, 45.2, 49.9, 51.2, 50.8] }
}
const metrics = [
  { label: "Rain", value: "80%" },
  { label: "Wind", value: "6 m/s" },
  { label: "Humidity", value: "88%" },
  { label: "Sunset", value: "20:14" }
]

/**
 * The small components with their variants. The alerts get no title, so that the translated one of
 * each variant shows. The picture in the Markdown comes from elsewhere, unlike those drawn by
 * `picture`.
 */
function Small() {
  return (
    <SivoFlex direction="column" gap={4}>
      <Llm.Row gap="md" alignment="center" wrap>
        <Llm.Avatar name="Ingrid Berg" />
        {["default", "info", "success", "warning", "danger"].map((variant) => (
          <Llm.Badge key={variant} variant={variant}>
            {variant}
          </Llm.Badge>
        ))}
        <Llm.Swatch color="#d9822b" name="Brunost" />
        <Llm.Tooltip text="Made from whey">What is brunost?</Llm.Tooltip>
        <Llm.ButtonLink href="https://example.com">Read more</Llm.ButtonLink>
      </Llm.Row>
      {["info", "success", "warning", "danger"].map((variant) => (
        <Llm.Alert key={variant} variant={variant}>
          The cold room is at 4 °C.
        </Llm.Alert>
      ))}
      <Llm.Markdown>
        {`A table, and [a link](https://example.com):\n\n| Cheese | Weight |\n| --- | --- |\n| Fjellost | 2 kg |\n| Brunost | 500 g |\n\n![Elsewhere](https://example.com/a.png)`}
      </Llm.Markdown>
    </SivoFlex>
  )
}

/**
 * The keys name the examples. `satisfies` checks the shape against GallerySection without widening
 * the type of the object.
 */
export default {
  title: "Generated interfaces",
  examples: {
    "A program": () => (
      <Program program={box} isStreaming={false} blockKey="box" fallback="No interface" />
    ),
    Small,
    "Prices of two": () => <Llm.Stock {...prices} currency="EUR" title="Milk, 100 litres" />,
    "Prices of one": () => (
      <Llm.Stock {...prices} values={{ OURS: prices.values.OURS }} currency="EUR" />
    ),
    // The figures are the same for all conditions, so that the cards differ by condition alone.
    Weather: () => (
      <SivoFlex direction="column" gap={3} className="generated-interface">
        {["sunny", "cloudy", "fog", "rain", "storm", "snow", "wind"].map((condition) => (
          <Llm.Weather
            key={condition}
            location="Harbour market"
            condition={condition}
            temperature={11}
            high={13}
            low={7}
            metrics={metrics}
          />
        ))}
      </SivoFlex>
    ),
    // Widths from 260 to 500 at one height show how the carousel deals with uneven pictures. One
    // from elsewhere stands in the middle, between pictures that can be shown.
    Pictures: () => (
      <SivoFlex direction="column" gap={4}>
        <LLMCarousel
          label="Rooms"
          pictures={[
            { src: picture("teal", 400), alt: "Cellar" },
            { src: picture("peru", 260), alt: "Loft" },
            { src: "https://example.com/a.png", alt: "A picture from elsewhere" },
            { src: picture("slateblue", 500), alt: "Cold room" },
            { src: picture("olive", 300), alt: "Shop" }
          ]}
        />
        <Llm.Image src={picture("teal", 400)} alt="Cellar" size="sm" />
      </SivoFlex>
    ),
    "One long word": () => (
      <div className="w-60">
        <Llm.Column gap="sm">
          <Llm.StatisticCard title={long} value={long} metrics={[{ label: long, value: long }]} />
          <Llm.Badge>{long}</Llm.Badge>
          <Llm.Alert title={long}>{long}</Llm.Alert>
          <Llm.Weather location={long} condition="rain" temperature={3} metrics={metrics} />
          <Llm.Checklist items={[long]} label={long} />
        </Llm.Column>
      </div>
    )
  }
} satisfies GallerySection
