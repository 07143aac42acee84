/*
 * Sets down as data which components a generated interface can have and which props each one
 * takes. Small schema fragments come first and are spread into the entries of two tables, so a
 * change to a fragment reaches every entry that uses it. Notes given with `.describe` play no part
 * when a value is parsed: `describeForModel` reads them from the props and puts them into words.
 * `satisfies` holds each entry to `ComponentSpec` and still keeps the exact names and prop types
 * for whoever imports the tables.
 */
import { z } from "zod"

/**
 * A misspelt key in an entry, such as `hasChild`, fails to compile because `satisfies` compares
 * the entry with this shape. An entry without `hasChildren` takes props alone.
 */
export interface ComponentSpec {
  /**
   * A sentence with its own full stop, since `describeForModel` joins it to the notes on the props
   * with a mere space.
   */
  readonly description: string
  /** In the order in which programs write them, after the children. */
  readonly props: z.ZodObject
  /** It holds a text or other components. */
  readonly hasChildren?: boolean
}

/**
 * Takes an empty string too. `.optional()` and `.describe()` return new schemas, so the entries
 * can build on this one without changing it for each other.
 */
const text = z.string()
/**
 * Nothing is converted: 12 stays a number and "12%" a text, while null or true fails.
 */
const shown = z.union([z.string(), z.number()])
/**
 * Spread last wherever it is used, so `id` and `className` follow the component's other props.
 * That place matters because programs write props by their order: `Alert` takes title, variant,
 * id, className. Entries without it, such as `Chart`, drop both keys when they parse, as a plain
 * Zod object does with keys it doesn't know.
 */
const own = {
  id: text.optional(),
  className: text.optional()
}
/**
 * `StatisticCard` and `Weather` share this one schema. The list may be absent or empty, but each
 * figure in it needs both keys: { label: "Wind", value: 12 } passes, and without the label the
 * whole list fails. The description is added last, so it sits on the optional schema that
 * `props.shape` holds, where `describeForModel` looks for it.
 */
const metrics = z
  .array(z.object({ label: text, value: shown }))
  .optional()
  .describe("short figures, each with a label")
/**
 * The words for `gap` and `distribution` stand only in their notes, and parsing takes any text
 * there. `alignment` is an enum and fails for other words, but it has no note, so
 * `describeForModel` passes over it. `Row` puts `wrap` after these three, which makes its order
 * gap, distribution, alignment, wrap, id, className.
 */
const layout = {
  gap: text.optional().describe("none, xs, sm, md, lg or xl"),
  distribution: text.optional().describe("start, center, end or between"),
  alignment: z.enum(["start", "center", "end"]).optional()
}
/**
 * `Image` spreads these into its own props, while `Carousel` wraps them in an object for each
 * picture. `describeForModel` looks only at the top level of the props, so it finds the notes for
 * `Image` but not those inside the list of `Carousel`.
 */
const picture = {
  src: text.describe("address of the picture"),
  alt: text.optional().describe("what it shows")
}

/** What a model may build interfaces from, and what each component takes. */
export const componentSpecs = {
  Alert: {
    description: "Something that the reader must not miss.",
    props: z.object({
      title: text.optional(),
      variant: text.optional().describe("info, success, warning or danger"),
      ...own
    }),
    hasChildren: true
  },
  Avatar: {
    description: "The sign of a person.",
    props: z.object({ name: text, src: text.optional(), ...own })
  },
  Badge: {
    description: "A short label.",
    props: z.object({
      variant: text.optional().describe("default, info, success, warning or danger"),
      ...own
    }),
    hasChildren: true
  },
  ButtonLink: {
    description: "A link that looks like a button.",
    props: z.object({ href: text, ...own }),
    hasChildren: true
  },
  Card: {
    description: "A frame around what belongs together.",
    props: z.object({ title: text.optional(), ...own }),
    hasChildren: true
  },
  Chart: {
    description: "Bars or lines over a common axis.",
    props: z.object({
      variant: text.optional().describe("bar or line"),
      data: z.array(z.record(z.string(), z.unknown())).describe("one record for each x value"),
      xAxis: text.describe("key of the x value"),
      yAxisKeys: z.array(text).describe("keys of the series"),
      title: text.optional(),
      unit: text.optional(),
      stacking: z.enum(["stacked", "percentage"]).optional(),
      seriesNames: z.record(z.string(), z.string()).optional()
    })
  },
  Checklist: {
    description: "Things to tick off. A program reads which ones are.",
    props: z.object({
      name: text.optional().describe("names the value"),
      items: z.array(text),
      value: z.array(text).optional().describe("the items that are ticked"),
      label: text.optional()
    })
  },
  Column: {
    description: "Components below each other.",
    props: z.object({ ...layout, ...own }),
    hasChildren: true
  },
  Image: {
    description: "A picture.",
    props: z.object({
      ...picture,
      size: z.enum(["sm", "md", "lg", "full"]).optional(),
      canOpen: z.boolean().optional().describe("whether a click shows it larger")
    })
  },
  Markdown: {
    description: "Text with headings, lists, links and tables.",
    props: z.object({ ...own }),
    hasChildren: true
  },
  PieChart: {
    description: "Parts of a whole.",
    props: z.object({
      data: z.array(z.object({ name: text, value: z.number() })),
      title: text.optional(),
      unit: text.optional(),
      shape: z.enum(["pie", "donut"]).optional()
    })
  },
  Row: {
    description: "Components beside each other.",
    props: z.object({ ...layout, wrap: z.boolean().optional(), ...own }),
    hasChildren: true
  },
  StatisticCard: {
    description: "One figure that counts, with others that explain it.",
    props: z.object({
      title: text,
      value: shown,
      change: text.optional().describe("such as +4% since May"),
      metrics,
      ...own
    })
  },
  Stock: {
    description: "Prices over time. Several tickers are compared by their change.",
    props: z.object({
      startDate: text.describe("ISO date of the first point"),
      endDate: text.describe("ISO date of the last point"),
      values: z
        .record(z.string(), z.array(z.number().nullable()))
        .describe("for each ticker its prices, evenly spread over the dates"),
      currency: text.optional().describe("ISO code"),
      title: text.optional(),
      ...own
    })
  },
  Swatch: {
    description: "A colour with its name.",
    props: z.object({ color: text.describe("a CSS colour"), name: text.optional(), ...own })
  },
  Tooltip: {
    description: "Explains what it holds when somebody points at it.",
    props: z.object({ text, ...own }),
    hasChildren: true
  },
  Typography: {
    description: "A piece of text.",
    props: z.object({
      tag: z.enum(["span", "p", "div", "h1", "h2", "h3", "h4"]).optional(),
      size: z.enum(["2xs", "xs", "sm", "default", "lg", "xl", "2xl", "4xl"]).optional(),
      variant: z
        .enum(["default", "muted", "subtle", "hint", "destructive", "success", "inverted"])
        .optional(),
      weight: z.enum(["normal", "medium", "semibold", "bold"]).optional(),
      ...own
    }),
    hasChildren: true
  },
  Weather: {
    description: "The weather of one place.",
    props: z.object({
      location: text,
      condition: text.describe("sunny, cloudy, fog, rain, storm, snow or wind"),
      temperature: z.number(),
      unit: z.enum(["celsius", "fahrenheit"]).optional().describe("of all temperatures given"),
      high: z.number().optional(),
      low: z.number().optional(),
      description: text.optional(),
      metrics,
      ...own
    })
  }
} satisfies Readonly<Record<string, ComponentSpec>>

/**
 * Both are required and come first in the inputs that spread them. `Checklist` has a `name` with
 * the same note, but an optional one. Only `name` says something to `describeForModel`: for
 * `Slider` it returns "Takes a number within a range. `name`: names the value".
 */
const field = { name: text.describe("names the value"), label: text }

/** What only programs can use: they keep what is entered. */
export const inputSpecs = {
  Carousel: {
    description: "Pictures in a row that scrolls.",
    props: z.object({ pictures: z.array(z.object(picture)), label: text.optional() })
  },
  NumberInput: {
    description: "Takes a number.",
    props: z.object({
      ...field,
      value: z.number().optional(),
      min: z.number().optional(),
      max: z.number().optional(),
      step: z.number().positive().optional()
    })
  },
  Select: {
    description: "Takes one of several options.",
    props: z.object({ ...field, options: z.array(text), value: text.optional() })
  },
  Slider: {
    description: "Takes a number within a range.",
    props: z.object({
      ...field,
      min: z.number(),
      max: z.number(),
      step: z.number().positive().optional(),
      value: z.number().optional(),
      unit: text.optional()
    })
  }
} satisfies Readonly<Record<string, ComponentSpec>>
