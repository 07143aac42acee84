import type { Scene } from "./Scene.ts"
import { readFile, runPython, searchWeb } from "./tools.ts"

/** Says what it does between its steps, and ends in a table that is larger than any window. */
export const storagePlans: Scene = {
  name: "storage plans",
  asksFor: /storage plans?|(compare|which).*\b(storage|backup)/i,
  title: "Four storage plans compared",
  answer(answer) {
    answer
      .think(
        "Four plans, and what counts is the bill at the end of a month, not the price of a gigabyte."
      )
      .say("I'll first see how much you store and how often you read it.")
      .use(readFile("backup-usage.csv", "412 days", 412, 900))
      .say("You keep 2.4 TB and read back about 6 % of it each month. Now the price lists.")
      .use(
        searchWeb(
          "object storage price lists",
          plans.map(({ name, url }) => ({ title: `${name}: prices`, url })),
          2100
        )
      )
      .say("Two of them changed their prices in April, so I reckon with the new ones.")
      .use(
        runPython(
          { working: "Working out 60 monthly bills", done: "Worked out 60 monthly bills" },
          "python bills.py --store 2400 --read 144 --plans 4 --regions 15",
          "60 rows written to bills.csv\n",
          2400
        )
      )
      .say(`**Harbour Cold is the cheapest for you**, at about ${euros(bill(plans[3], 0))} a month.[^1] Take Tern Standard if a restore must begin within a minute.[^2]

The import already runs in [#482](https://git.example/tidewater/shop/pull/482), and [#497](https://git.example/tidewater/shop/pull/497) moves the nightly backup. Both wait for a review.

${table()}

What is left to do:

- [x] Export the old backups
- [x] Check one restore by hand
- [ ] Merge [#482](https://git.example/tidewater/shop/pull/482)
- [ ] Cancel the old plan **before 30 June**, or it renews for a year

[^1]: 2.4 TB stored, 144 GB read, prices of April without tax.
[^2]: Harbour Cold needs up to five hours before the first byte.
`)
  }
}

const plans = [
  {
    name: "Tern Standard",
    url: "https://tern.example/prices",
    store: 2.1,
    read: 4,
    days: 0,
    wait: "none",
    copies: 3
  },
  {
    name: "Tern Rare",
    url: "https://tern.example/prices-rare",
    store: 1.2,
    read: 7,
    days: 30,
    wait: "none",
    copies: 3
  },
  {
    name: "Kestrel One",
    url: "https://kestrel.example/pricing",
    store: 1.6,
    read: 1,
    days: 90,
    wait: "1 min",
    copies: 2
  },
  {
    name: "Harbour Cold",
    url: "https://harbourcold.example/plans",
    store: 0.4,
    read: 9,
    days: 180,
    wait: "5 h",
    copies: 4
  }
] as const

type Plan = (typeof plans)[number]

const regions =
  "Oslo Bergen Gothenburg Copenhagen Hamburg Rotterdam Dublin London Paris Lyon Milan Vienna Warsaw Madrid Lisbon".split(
    " "
  )

function table(): string {
  const rows = plans.flatMap((plan) =>
    regions.map((region, index) => [
      plan.name,
      region,
      cents(plan.store * dearer(index)),
      cents(plan.read),
      `${(0.4 + (index % 4) / 10).toFixed(1)} ct`,
      String(plan.copies),
      plan.days === 0 ? "none" : `${plan.days} days`,
      plan.wait,
      `${8 + ((index * 7) % 31)} ms`,
      index % 3 === 0 ? "yes" : "no",
      euros(bill(plan, index)),
      euros(12 * bill(plan, index))
    ])
  )
  const head = [
    "Plan",
    "Region",
    "Store 1 GB",
    "Read 1 GB",
    "1,000 requests",
    "Copies",
    "Kept at least",
    "Wait for a restore",
    "Distance",
    "Green power",
    "A month",
    "A year"
  ]
  const aligned = head.map((_, index) => (index < 2 ? "---" : "---:"))
  return [head, aligned, ...rows].map((cells) => `| ${cells.join(" | ")} |`).join("\n")
}

/** For 2,400 GB stored and 144 read. */
const bill = (plan: Plan, region: number): number =>
  (2400 * plan.store * dearer(region) + 144 * plan.read) / 100

const dearer = (region: number): number => 1 + region / 50
const cents = (amount: number): string => `${amount.toFixed(2)} ct`
const euros = (amount: number): string =>
  `€${amount.toLocaleString("en", { minimumFractionDigits: 2, maximumFractionDigits: 2 })}`
