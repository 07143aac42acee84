// The website that crawlers can go to: 60 pages, a calendar without end, and what websites have wrong.

export type WebAnswer =
  | { readonly status: 200; readonly html: string }
  | { readonly status: 301; readonly location: string }
  | { readonly status: 404 }

/**
 * fetchPage compares this with the origin of a parsed URL, so it has to stay without a path or a
 * slash at the end.
 */
export const harbourMarketOrigin = "https://harbourmarket.example"

/** Says what it holds by itself, or needs its scripts for that. */
interface Page {
  readonly title: string
  readonly body: string
  /**
   * Who runs no scripts gets the title and the menu, but an empty container instead of the body.
   * Left out, it counts as false.
   */
  readonly isBuiltByScripts?: boolean
  /**
   * Adds a noindex tag to the head and changes nothing else: the page still comes with status 200
   * and its whole body, so whoever reads it has to heed the tag.
   */
  readonly isHidden?: boolean
}

/**
 * Nothing is escaped, so neither part may hold quotes or angle brackets that are not meant as
 * HTML. The double quotes matter too: readHtml finds only links whose href has them.
 */
const link = (path: string, text: string): string => `<a href="${path}">${text}</a>`
/**
 * Items go in as HTML, which is why whole links can be handed over.
 */
const list = (items: readonly string[]): string =>
  `<ul>${items.map((item) => `<li>${item}</li>`).join("")}</ul>`
const paragraphs = (...texts: readonly string[]): string =>
  texts.map((text) => `<p>${text}</p>`).join("")

/**
 * Path, name, goods, place, days and first year, in this order: the page texts take them apart by
 * position. The first row becomes /stalls/tidewater and says "You find it at place 4: Wednesday
 * and Saturday. It has been here since 2011." The front page speaks of eighteen stalls in plain
 * text, so a row more or less has to be matched there.
 */
const stalls = [
  ["tidewater", "Tidewater Cheese", "soft cheese and butter", 4, "Wednesday and Saturday", 2011],
  ["brekke-fish", "Brekke Fish", "cod, haddock and smoked eel", 1, "every day", 1974],
  ["two-ovens", "Two Ovens", "rye bread and cardamom buns", 7, "every day", 2003],
  ["lund-honey", "Lund Honey", "heather honey and beeswax", 12, "Saturday", 1998],
  ["quay-coffee", "Quay Coffee", "coffee that is roasted on the pier", 2, "every day", 2016],
  ["north-orchard", "North Orchard", "apples, pears and juice", 9, "Wednesday and Saturday", 1985],
  ["salt-and-smoke", "Salt and Smoke", "smoked salt and mackerel", 3, "Friday and Saturday", 2014],
  ["marsh-lamb", "Marsh Lamb", "lamb from the salt marsh", 15, "Saturday", 1992],
  ["green-crate", "Green Crate", "vegetables of the season", 8, "Wednesday and Saturday", 2008],
  ["old-net", "The Old Net", "nets, ropes and baskets", 18, "Saturday", 1969],
  ["harbour-flowers", "Harbour Flowers", "cut flowers and seedlings", 6, "every day", 2001],
  ["pickle-room", "The Pickle Room", "pickled beetroot and herring", 11, "Friday", 2018],
  ["island-eggs", "Island Eggs", "eggs of free hens", 10, "Wednesday and Saturday", 1995],
  ["wool-shed", "The Wool Shed", "yarn and jumpers", 17, "Saturday", 1988],
  ["crab-pot", "The Crab Pot", "crab and mussels", 5, "Friday and Saturday", 2006],
  ["berry-cart", "The Berry Cart", "strawberries and jam", 13, "June to August", 1999],
  ["knife-grinder", "The Knife Grinder", "sharpening while you wait", 16, "first Saturday", 1951],
  ["paper-boat", "The Paper Boat", "used books about the sea", 14, "Saturday", 2010]
] as const

/**
 * Path, title, minutes and ingredients, again by position. The ingredients end up in the middle of
 * a sentence, between "You need" and a full stop, so they carry no full stop of their own.
 */
const recipes = [
  ["fish-soup", "Fish soup for a wet day", 40, "cod, leek, cream and dill"],
  ["rye-toast", "Rye toast with soft cheese", 10, "rye bread, soft cheese and honey"],
  ["baked-haddock", "Baked haddock", 35, "haddock, butter and lemon"],
  ["beetroot-salad", "Beetroot salad", 15, "pickled beetroot, apple and walnuts"],
  ["mussels", "Mussels in apple juice", 20, "mussels, apple juice and onion"],
  ["lamb-stew", "Salt marsh stew", 150, "lamb, carrots and barley"],
  ["honey-pears", "Pears in heather honey", 25, "pears, honey and thyme"],
  ["crab-rolls", "Crab rolls", 15, "crab, buns and mayonnaise"],
  ["potato-cakes", "Potato cakes with smoked mackerel", 30, "potatoes, mackerel and chives"],
  ["cardamom-custard", "Custard with cardamom buns", 45, "eggs, milk and old buns"],
  ["herring-plate", "The herring plate", 10, "herring, eggs and rye bread"],
  ["strawberry-jam", "Jam of the last strawberries", 60, "strawberries, sugar and lemon"]
] as const

/**
 * Path, title and the whole text of the page. The same rows feed the list under /news and the
 * single pages, so an entry added here is linked and can be opened at once.
 */
const news = [
  ["new-roof", "The market hall gets a new roof", "It opens again on 2 May."],
  ["ferry-times", "The ferry stops at the market", "On Saturdays it stops at 9:10 and at 14:40."],
  ["card-payments", "All stalls take cards", "Only the knife grinder wants coins."],
  ["ice-machine", "A second ice machine", "Fish stalls get their ice from 5:30 on."],
  ["night-market", "Night market on Midsummer", "The stalls are open until 23:00."],
  ["storm-day", "Closed when it storms", "From wind force 9 on, the market stays closed."],
  ["cheese-prize", "A prize for Tidewater Cheese", "Their soft cheese won the island cup."],
  ["bicycle-stands", "Room for 120 bicycles", "The stands are behind the hall."],
  ["winter-hours", "Winter hours", "From November to March, the market closes at 13:00."],
  ["school-day", "Schools visit on Tuesdays", "Classes sign up by e-mail."]
] as const

/**
 * Keys are complete paths and are matched to the letter: /rules is found, /rules/ is not. These 20
 * pages, 18 stalls, 12 recipes and 10 news items make up the 60. The pages below /rules are
 * missing from the menu, so a crawler reaches them only by following the links in the body of
 * /rules.
 */
const texts: Readonly<Record<string, Page>> = {
  "/": {
    title: "Harbour market",
    body: paragraphs("Eighteen stalls on the old pier, since 1951.")
  },
  "/opening-hours": {
    title: "Opening hours",
    body: paragraphs(
      "The market is open from Tuesday to Saturday, from 7:00 to 15:00.",
      "On Sundays and Mondays it is closed, and on the first Monday of the year the stalls are counted."
    )
  },
  "/getting-here": {
    title: "Getting here",
    body: paragraphs(
      "Bus 4 stops at the pier every ten minutes.",
      "There are 40 parking places behind the ice house. Two hours are free."
    )
  },
  "/about": {
    title: "About the market",
    body: paragraphs("The fishermen of the island built the hall in 1951, and still own it.")
  },
  "/history": {
    title: "Since 1951",
    body: paragraphs("The first stall sold herring from a boat.") + link("/about", "Who owns it")
  },
  "/map": { title: "Where each stall is", body: paragraphs("Places count from the ferry on.") },
  "/rules": {
    title: "Rules for stalls",
    body:
      paragraphs("Everything has to come from within 80 km.") +
      list([link("/rules/fees", "Fees"), link("/rules/cooling", "Cooling")]) +
      link("/rules/waste", "Waste")
  },
  "/rules/fees": {
    title: "What a stall costs",
    body: paragraphs("A stall costs 45 euros a day, and 160 euros a week. Power is included.")
  },
  "/rules/cooling": {
    title: "Cooling",
    body: paragraphs("Fish stays below 2 °C, cheese and meat below 7 °C. Write it down each hour.")
  },
  "/rules/waste": {
    title: "Waste",
    body: paragraphs("Take your crates home. Fish waste goes into the blue bins before 16:00.")
  },
  "/contact": {
    title: "Contact",
    body: paragraphs("The office is on the first floor of the hall, from 8:00 to 12:00.")
  },
  "/questions": {
    title: "Questions",
    body: paragraphs("Dogs are welcome on a lead. The toilets are beside the ice house.")
  },
  "/jobs": {
    title: "Work here",
    body: paragraphs("We look for somebody who drives the ice cart.")
  },
  "/stalls": {
    title: "All stalls",
    body: list(stalls.map(([path, name]) => link(`/stalls/${path}`, name)))
  },
  "/recipes": {
    title: "Recipes",
    body: list(recipes.map(([path, title]) => link(`/recipes/${path}`, title)))
  },
  "/news": { title: "News", body: list(news.map(([path, title]) => link(`/news/${path}`, title))) },
  "/todays-catch": {
    title: "Today’s catch",
    body: paragraphs("In this morning: 140 kg of cod, 60 kg of haddock and 12 kg of crab."),
    isBuiltByScripts: true
  },
  "/notice-board": {
    title: "Notice board",
    body: paragraphs("Lost: a yellow glove."),
    isHidden: true
  },
  "/staff": { title: "For the office", body: link("/staff/rota", "Rota") },
  "/staff/rota": { title: "Rota", body: paragraphs("Ask Marit before you swap.") }
}

/**
 * Built once, when the module loads. Should two entries share a path, the later one would win; the
 * prefixes /stalls/, /recipes/ and /news/ keep the groups apart.
 */
const pages: ReadonlyMap<string, Page> = new Map([
  ...Object.entries(texts),
  ...stalls.map(([path, name, goods, place, days, since]): [string, Page] => [
    `/stalls/${path}`,
    {
      title: name,
      body: paragraphs(
        `${name} sells ${goods}.`,
        `You find it at place ${place}: ${days}. It has been here since ${since}.`
      )
    }
  ]),
  ...recipes.map(([path, title, minutes, parts]): [string, Page] => [
    `/recipes/${path}`,
    { title, body: paragraphs(`You need ${parts}. It takes ${minutes} minutes.`) }
  ]),
  ...news.map(([path, title, text]): [string, Page] => [
    `/news/${path}`,
    { title, body: paragraphs(text) }
  ])
])

/** Some of them are gone, or for nobody to read. */
const menu =
  "/ /opening-hours /getting-here /stalls /recipes /news /rules /about /history /map /contact /questions /jobs /todays-catch /notice-board /staff /shop /price-list-2019 /calendar/2026-01".split(
    " "
  )

/** What crawlers may not read, as the website's robots.txt has it. */
export const harbourMarketForbids = ["/staff"]

/** Answers a path as the website would. Only who runs scripts sees what they build. */
export function answerHarbourMarket(path: string, runsScripts: boolean): WebAnswer {
  // Has to come before the lookup, since /shop is no page and would end as 404. The location is a
  // path without an origin, so whoever follows it must resolve it against the address that was
  // asked.
  if (path === "/shop") return { status: 301, location: "/stalls" }
  // Months are drawn when somebody asks, because their chain is too long to store. Both numbers
  // need their full width: /calendar/2026-01 matches, while /calendar/2026-1 falls through to the
  // stored pages and is not found.
  const month = /^\/calendar\/(\d{4})-(\d{2})$/.exec(path)
  const page = month ? drawMonth(Number(month[1]), Number(month[2])) : pages.get(path)
  // The menu relies on this for /price-list-2019, which it links although no such page is stored.
  if (!page) return { status: 404 }
  const { title, body, isBuiltByScripts = false, isHidden = false } = page
  const content =
    isBuiltByScripts && !runsScripts
      ? '<div id="app"></div><script src="/app.js"></script>'
      : `<h1>${title}</h1>${body}`
  // The title stands in the head even when scripts build the rest, so a reader without scripts
  // gets a title and no text. The menu is on every page and links to the first calendar month, so
  // a crawler can enter the calendar from anywhere and needs a limit of its own. readHtml leaves
  // the menu out of the text but still reports its links.
  const html = `<!doctype html><html lang="en"><head><title>${title}</title>${
    isHidden ? '<meta name="robots" content="noindex">' : ""
  }</head><body><nav>${menu.map((path) => link(path, path)).join(" ")}</nav>${content}</body></html>`
  // Forbidden paths are not held back here: /staff would be answered like any other page.
  // fetchPage checks harbourMarketForbids before it calls this.
  return { status: 200, html }
}

/** Each month leads to the next. */
function drawMonth(year: number, month: number): Page {
  // December leads to January of the next year: 2026-12 gives 2027-01. Other months are padded to
  // two digits, so 2026-01 gives 2026-02, as the pattern for calendar paths demands.
  const next = month === 12 ? `${year + 1}-01` : `${year}-${String(month + 1).padStart(2, "0")}`
  return {
    title: `Calendar, ${month}/${year}`,
    body: paragraphs("No events yet.") + link(`/calendar/${next}`, "Next month")
  }
}
