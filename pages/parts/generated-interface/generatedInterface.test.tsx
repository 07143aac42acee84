/*
 * Draws programs and single components in a real browser and checks what somebody would see. The
 * tests cover entries that outlive a redraw, programs that can't be drawn in whole or in part,
 * addresses that mustn't be loaded, props that need fitting, and the focus around enlarged
 * pictures. Most go through `draw`, which takes a program as text; others mount components of
 * `Llm` directly, and the first one brings its own state store.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { LLMCarousel } from "./carousel/LLMCarousel.tsx"
import type { HostLink } from "./components/createLLMButtonLink.tsx"
import { createLlmComponents } from "./components/createLlmComponents.ts"
import { createOpenUiStateStore } from "./input-state/createOpenUiStateStore.ts"
import { OpenUiStateProvider } from "./input-state/OpenUiStateProvider.tsx"
import { LLMImage } from "./pictures/LLMImage.tsx"
import { createOpenUiRenderer } from "./program/createOpenUiRenderer.tsx"

/**
 * Passes href, target and rel on to a plain anchor, so that a link which gets through can be found
 * as an `a` element.
 */
const Link: HostLink = ({ children, ...linkProps }) => <a {...linkProps}>{children}</a>
const Llm = createLlmComponents({ ButtonLink: Link, Link })
const Program = createOpenUiRenderer({ ButtonLink: Link, Link, Image: LLMImage })
const draw = (program: string) =>
  mount(<Program program={program} isStreaming={false} blockKey="" fallback="no interface" />)
/**
 * The picture lies in the address itself, so no test has to wait for a server. The markup is
 * encoded because its quotes, spaces and brackets can't stand in an address as they are.
 */
const picture = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="400" height="200"/>')}`

it("keeps what was entered when a program is drawn again", async () => {
  // `$days` stays as it is in this template literal, since no brace follows the dollar sign. It is
  // a variable of the program, starting at 3, which both the title and the slider use.
  const order = `$days = 3
root = Column([title, cheeses, days, guests], "md")
title = Typography("For " + $days + " days", "h3")
cheeses = Checklist("cheeses", ["Brunost", "Fjellost"])
days = Slider("days", "Days", 1, 9, 1, $days)
guests = NumberInput("guests", "Guests")`
  // The store lives outside the view, so it is still there after unmounting. Entries lie in it
  // under the `blockKey`, "order" here.
  const store = createOpenUiStateStore()
  const view = (
    <OpenUiStateProvider store={store}>
      <Program program={order} isStreaming={false} blockKey="order" fallback="no interface" />
    </OpenUiStateProvider>
  )
  const unmount = await mount(view)
  await userEvent.click(page.getByText("Fjellost"))
  await userEvent.type(page.getByRole("spinbutton", { name: "Guests" }), "12")
  // Focus instead of a click, so that the arrow key alone moves the slider: one step of 1, from 3
  // to 4.
  page.getByRole("slider", { name: "Days" }).element().focus()
  await userEvent.keyboard("{ArrowRight}")
  await expect.element(page.getByText("For 4 days")).toBeVisible()
  expect(store.read("order")).toEqual({ $days: 4, cheeses: ["Fjellost"], guests: 12 })
  unmount()
  // The program still says 3 days. That the title says 4 shows that the stored value goes before
  // the one written in the program.
  await mount(view)
  await expect.element(page.getByText("For 4 days")).toBeVisible()
  await expect.element(page.getByRole("checkbox", { name: "Fjellost" })).toBeChecked()
  await expect.element(page.getByRole("spinbutton")).toHaveValue(12)
})

// In the last program, each of the 60 rows names the next one twice. Drawn out, the rows would
// double at every level, 1, 2, 4 and so on up to 2^59, so it has to be given up for the fallback.
it.each([
  { when: "has no component", program: "just words" },
  { when: "names none that there is", program: 'root = Script("alert(1)")' },
  {
    when: "grows without end",
    program: Array.from({ length: 60 }, (_, i) => `s${i} = Row([s${i + 1}, s${i + 1}])`).join("\n")
  }
])("shows the code of a program that $when", async ({ program }) => {
  await draw(program)
  await expect.element(page.getByText("no interface")).toBeVisible()
})

// One part that can't be drawn doesn't take the rest along: the badge stays, and a sentence stands
// for what is missing.
it.each([
  { what: "a component that there isn't", part: 'Table(["Cheese"])' },
  { what: "a part that it doesn't describe", part: "prices" }
])("says that something is missing of a program with $what", async ({ part }) => {
  await draw(`root = Column([a, b])\na = Badge("fine")\nb = ${part}`)
  await expect.element(page.getByText("fine")).toBeVisible()
  await expect.element(page.getByText("A part of this answer can’t be shown.")).toBeVisible()
})

it("draws a program that refers to itself, and the parts that are sound", async () => {
  // `root` lists itself among its children. The badge is looked up with `first` because a nested
  // root may draw it again.
  await draw('root = Column([root, a, b])\na = Badge("fine")\nb = Slider("x")')
  await expect.element(page.getByText("fine").first()).toBeVisible()
})

// Puts an outside address wherever a component takes a picture, text or colour, and a script
// address in a link. The text "Plan" is awaited first, so that the counts below aren't taken from
// an empty page.
it("lets nothing out, and no element in but its own", async () => {
  const address = "https://evil.test/a.png"
  await draw(`root = Column([a, b, c, d, e, f, g])
a = Image("${address}", "Plan")
b = Markdown("![Chart](${address})")
c = Typography("body { background: url(${address}) }", "style")
d = Swatch("url(${address})", "Colour")
e = Avatar("Ingrid", "${address}")
f = ButtonLink("Go", "javascript:alert(1)")
g = Carousel([{src: "${address}", alt: "Room"}])`)
  await expect.element(page.getByText("Plan")).toBeVisible()
  const main = document.querySelector("main")!
  // No anchor either: ButtonLink draws just its children when its address is refused.
  expect(main.querySelectorAll("img, style, a, iframe, script, [style*=url]")).toHaveLength(0)
  // The elements alone wouldn't show a request made by a style, so the browser's own list of
  // loaded resources is searched too.
  const asked = performance.getEntriesByType("resource").map(({ name }) => name)
  expect(asked.filter((name) => name.includes("evil.test"))).toEqual([])
})

// "toString" and "constructor" are names that plain objects inherit, so a careless look-up in a
// table would find something for them.
it("leaves out props that do not fit, and a word for what cannot be without them", async () => {
  await mount(
    <Llm.Column gap="constructor" distribution={{}}>
      <Llm.Alert title="" variant="toString">
        body
      </Llm.Alert>
      <Llm.Badge variant={7}>badge</Llm.Badge>
      <Llm.Chart variant="bar" data="none" />
      <Llm.StatisticCard title="Wheels" value={0} metrics={[]} />
    </Llm.Column>
  )
  // The empty title gives way to the translated "Good to know". The chart can't do without data,
  // so the sentence stands in its place, while the figure 0 is drawn and the empty metrics leave
  // nothing.
  expect(document.querySelector("main")!.textContent).toBe(
    "Good to knowbodybadgeA part of this answer can’t be shown.Wheels0"
  )
})

// "1.234 €" is read together with "765,50 €", whose comma marks the decimals, so its point groups
// thousands. The whole is then 1234 + 765.5 = 1999.5, and 1234 of that is 61.7%. The name 2024
// becomes a text, and "milk" a list of one series.
it("reads numbers that are written as texts, and loses no part of a whole", async () => {
  await draw(`root = Column([sold, loss, rent, litres, cold, each])
sold = PieChart([{name: "Oslo", value: 65}, {name: 2024, value: "35%"}], "Sold")
loss = PieChart([{name: "North", value: 45}, {name: "South", value: -20}], "Loss")
rent = PieChart([{name: "Rent", value: "1.234 €"}, {name: "Food", value: "765,50 €"}], "Spent")
litres = Chart("bar", [{day: "Mon", milk: "1,5 l"}, {day: "Tue", milk: 9}], "day", "milk")
cold = Weather("Bergen", "snow", "−0.3 °C")
each = StatisticCard("Each", "€" + 120 / 7)`)
  await expect.element(page.getByRole("cell", { name: "35 (35%)" })).toBeInTheDocument()
  await expect.element(page.getByRole("cell", { name: "-20" })).toBeVisible()
  await expect.element(page.getByRole("cell", { name: "1,234 (61.7%)" })).toBeInTheDocument()
  await expect.element(page.getByRole("cell", { name: "1.5", exact: true })).toBeInTheDocument()
  // −0.3 rounds to zero and must not keep its minus sign; without `exact`, "-0°" would match as
  // well.
  await expect.element(page.getByText("0°", { exact: true })).toBeVisible()
  // 120 / 7 is 17.142857142857142, and `writeFigure` cuts such a long fraction to two digits.
  await expect.element(page.getByText("€17.14", { exact: true })).toBeVisible()
})

it("opens pictures, but not those that are part of a link", async () => {
  const own = "/favicons/oska.png"
  await mount(<Llm.Markdown>{`![Alone](${own}) [![Linked](${own})](/a)`}</Llm.Markdown>)
  expect(page.getByRole("button").elements()).toHaveLength(1)
  await userEvent.click(page.getByRole("button", { name: "Show Alone larger" }))
  const dialog = page.getByRole("dialog", { name: "Alone" })
  // Measured anew at each call, since the picture has no width until it is laid out. The first
  // width above 0 is the base for the enlarged one.
  const widthOf = () => dialog.getByRole("img").element().getBoundingClientRect().width
  await expect.poll(widthOf).toBeGreaterThan(0)
  const width = widthOf()
  await userEvent.click(dialog.getByRole("button", { name: "Larger" }))
  await expect.poll(widthOf).toBe(width * 1.5)
  await userEvent.keyboard("{Escape}")
  await expect.element(page.getByRole("button", { name: "Show Alone larger" })).toHaveFocus()
})

it("gives the focus to the picture that was seen last", async () => {
  // The part after "#" gives the same picture three different addresses.
  const pictures = ["Cellar", "Loft", "Shop"].map((alt) => ({ src: `${picture}#${alt}`, alt }))
  await mount(
    <LLMCarousel pictures={[...pictures, { src: "https://evil.test/", alt: "Elsewhere" }]} />
  )
  await userEvent.click(page.getByRole("button", { name: "Show Cellar larger" }))
  const next = page.getByRole("dialog").getByRole("button", { name: "Next picture" })
  await userEvent.click(next)
  await userEvent.click(next)
  // Two steps lead from Cellar over Loft to Shop. That it ends there shows that the picture from
  // elsewhere isn't among those that can be enlarged.
  await expect.element(next).toHaveAttribute("aria-disabled", "true")
  await userEvent.keyboard("{Escape}")
  await expect.element(page.getByRole("button", { name: "Show Shop larger" })).toHaveFocus()
})
