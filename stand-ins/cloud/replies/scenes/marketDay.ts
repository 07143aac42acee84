import { serializeCustomElementPayloadToMarkdownTag } from "#shared/records/chat/index.ts"
import type { LlmUIComponent } from "#shared/records/generated-ui/index.ts"
import type { Scene } from "./Scene.ts"

/** Cards that the service describes and the page draws. */
export const marketDay: Scene = {
  name: "market day",
  asksFor: /\bweather\b|price of milk/i,
  title: "Weather and prices for the market",
  answer(answer) {
    answer.say(`Take the roof along: it rains until noon.

${element(weather)}

Milk has become dearer since the summer, ours less than the others'.

${element(prices)}

Shall I change the prices on the board?`)
  }
}

const element = (component: LlmUIComponent): string =>
  serializeCustomElementPayloadToMarkdownTag({
    type: "render_component",
    attributes: { component }
  })

const weather: LlmUIComponent = {
  name: "Weather",
  props: {
    location: "Harbour market, Saturday",
    condition: "rain",
    description: "Rain until noon, then clouds",
    temperature: 11,
    high: 13,
    low: 7,
    metrics: [
      { label: "Rain", value: "80%" },
      { label: "Wind", value: "6 m/s" },
      { label: "Humidity", value: "88%" },
      { label: "Sunset", value: "20:14" }
    ]
  }
}

const prices: LlmUIComponent = {
  name: "Stock",
  props: {
    title: "Milk, 100 litres",
    startDate: "2026-01-01",
    endDate: "2026-12-01",
    currency: "EUR",
    values: {
      Ours: [46, 46, 46.5, 46.5, 47, 47, 47, 47.5, 48, 48.5, 49, 49],
      Exchange: [44.1, 44.8, 45.2, 44.9, 45.6, 46.3, 47.8, 48.2, 49.9, 50.4, 51.2, 50.8]
    }
  }
}
