/*
 * Holds the web shop's sessions as one read-only list of plain data. Each turn pairs what a person
 * asks with a function that receives a turn and chains its steps on it: thinking, reading,
 * editing, running, saying. Loading the list runs none of these functions; the steps only come
 * into being when a reader of the list calls them, in the order of the chain. A session may also
 * carry a pull request or marks such as pinned, unseen or archived. One session names another
 * through `startedBy`, which repeats that session's title word for word, so the two texts have to
 * change together.
 */
import type { FirstSession } from "./FirstSession.ts"

/**
 * One minute as a fraction of a day, since `daysAgo` counts in days: 1 / 1440 is about 0.00069.
 * The checkout session's `6 * minute` is therefore about 0.0042 days, while a plain 0.08 further
 * down is a little under two hours. It doesn't fit `takesMs`, which counts milliseconds: 25
 * minutes are written there as 25 * 60 * 1000, or 1,500,000. Mixing up the two units would still
 * compile, because both are plain numbers.
 */
const minute = 1 / (24 * 60)

/** Work on the dairy's web shop, the newest first. */
export const webShop: readonly FirstSession[] = [
  {
    title: "Move checkout to the new payment page",
    project: "webShop",
    daysAgo: 6 * minute,
    turns: [
      [
        "The bank switches off the old payment page on the 30th. Move checkout to the new one and keep the old route alive until then.",
        (turn) =>
          turn
            .think("Two routes for a while. The order number has to be the same on both.")
            .read("src/checkout/payment.ts", 188)
            .edit(
              "src/checkout/payment.ts",
              41,
              '  return redirect(BANK_URL + "/pay", fields)',
              '  return redirect(useNewPage ? BANK_URL + "/v3/pay" : BANK_URL + "/pay", fields)'
            )
            .say("The new page is wired up. I'm now placing 400 orders in the bank's sandbox.")
            .run("npm run sandbox-orders -- --count 400", {
              prints: "400 placed, 400 paid, 0 differences",
              takesMs: 25 * 60 * 1000
            })
            .say(
              "All 400 orders came back paid, with the same order numbers on both pages. The old route goes away with one line on the 30th."
            )
      ]
    ]
  },
  {
    title: "Deposit for returned jars",
    project: "webShop",
    daysAgo: 0.08,
    isUnseen: true,
    pullRequest: { title: "Returned jars no longer cost a deposit", number: 214, checks: "failed" },
    turns: [
      [
        "Somebody returned six jars and still paid a deposit for them. Please fix it, with a test.",
        (turn) =>
          turn
            .read("src/basket/total.ts", 64)
            .edit(
              "src/basket/total.ts",
              38,
              "  const deposit = jars * DEPOSIT_CENTS",
              "  const deposit = (jars - returnedJars) * DEPOSIT_CENTS"
            )
            .run("npm test", { prints: " 212 passed (3.3 s)" })
            .say(
              "Returned jars are taken off before the deposit is counted. The customer paid €1.80 too much; nobody else did this month."
            )
      ]
    ]
  },
  {
    title: "Why is the shop slow on Saturdays?",
    project: "webShop",
    daysAgo: 0.3,
    isPinned: true,
    turns: [
      [
        "Every Saturday around ten the shop takes four seconds to open. Find out why before you change anything.",
        (turn) =>
          turn
            .run("node scripts/slow-queries.js --day saturday", {
              prints:
                "3,812 × SELECT * FROM stock WHERE product_id = ?   avg 1.1 ms\n    1 × SELECT * FROM orders WHERE day = ?           2.9 s",
              takesMs: 9000
            })
            .read("src/pages/home.ts", 120)
            .say(
              "It's the market list. At ten somebody opens it, and it reads every order of the day without an index, while the home page asks for stock once for each product.\n\n1. An index on `orders.day` takes 2.9 s down to 4 ms.\n2. One query for all stock saves another 0.8 s."
            )
      ],
      [
        "Do the first one today. The second can wait until after Easter.",
        (turn) =>
          turn
            .create(
              "migrations/0047_orders_by_day.sql",
              "CREATE INDEX CONCURRENTLY orders_by_day ON orders (day);\n"
            )
            .run("npm run migrate -- --dry-run", { prints: "1 migration, no lock on orders" })
            .say("The index is ready and locks nothing. I noted the second one for after Easter.")
      ]
    ]
  },
  {
    title: "One query for all stock",
    project: "webShop",
    daysAgo: 0.25,
    startedBy: "Why is the shop slow on Saturdays?",
    turns: [
      [
        "Prepare the change that reads the stock of all products at once. Don't merge it.",
        (turn) =>
          turn
            .read("src/pages/home.ts", 120)
            .edit(
              "src/pages/home.ts",
              57,
              "  for (const product of products) product.stock = await stockOf(product.id)",
              "  const stock = await stockOfAll(products.map(({ id }) => id))"
            )
            .run("npm test", { prints: " 212 passed (3.1 s)" })
            .say(
              "It's on the branch `stock-at-once`. The home page now asks twice instead of 96 times."
            )
      ]
    ]
  },
  {
    title: "Order mails land in spam",
    project: "webShop",
    daysAgo: 1.1,
    turns: [
      [
        "Two restaurants say our order mails go to spam since Monday.",
        (turn) =>
          turn
            .run("dig +short TXT tidewater-dairy.example", {
              prints: '"v=spf1 include:_spf.oldmailer.example -all"'
            })
            .say(
              "The mails leave through the new mailer since Monday, and your domain still names only the old one. Replace the record with\n\n```\nv=spf1 include:_spf.newmailer.example -all\n```\n\nYou have to do that at your registrar. It works within the hour."
            )
      ]
    ]
  },
  {
    title: "Gift vouchers, first version",
    project: "webShop",
    daysAgo: 1.4,
    isPinned: true,
    pullRequest: { title: "Gift vouchers of 20, 50 and 100 euros", number: 211 },
    turns: [
      [
        "We want to sell vouchers for 20, 50 and 100 euros. They get a code by mail and can spend it in parts.",
        (turn) =>
          turn
            .think("A voucher is money that we owe. It must never be spent twice.")
            .read("src/checkout/order.ts", 231)
            .create(
              "src/vouchers/spendVoucher.ts",
              "/** Takes as much as the voucher still has. Two orders at once never get the same cent. */\nexport async function spendVoucher(code: string, cents: number): Promise<number> {\n  const [row] = await sql`\n    UPDATE vouchers SET left_cents = left_cents - LEAST(left_cents, ${cents})\n    WHERE code = ${code} RETURNING spent_cents`\n  return row?.spent_cents ?? 0\n}\n"
            )
            .run("npm test", { prints: " 231 passed (3.9 s)" })
            .say(
              "People can buy and spend vouchers. What is left stands in the order mail. They expire after three years, as the law wants it."
            )
      ],
      [
        "Can I see which ones were never used?",
        (turn) =>
          turn
            .create(
              "src/admin/unusedVouchers.ts",
              "export const unusedVouchers = () =>\n  sql`SELECT code, cents, sold_at FROM vouchers WHERE left_cents = cents ORDER BY sold_at`\n"
            )
            .say("There's a list under *Vouchers → Never used* now, the oldest first.")
      ]
    ]
  },
  {
    title: "Allergens in the product filter",
    project: "webShop",
    daysAgo: 2.2,
    pullRequest: { title: "Filter products by allergen", number: 209, state: "merged" },
    turns: [
      [
        "Customers should be able to hide everything with nuts.",
        (turn) =>
          turn
            .read("src/products/Filter.tsx", 96)
            .edit(
              "src/products/Filter.tsx",
              22,
              'const FILTERS = ["milk", "age"]',
              'const FILTERS = ["milk", "age", "allergens"]'
            )
            .run("npm test", { prints: " 208 passed (3.2 s)" })
            .say(
              "The filter hides nuts, celery and mustard. Three products have no allergens on record: the quince paste, the crackers and the gift box. I left them visible with a note, so please check them."
            )
      ]
    ]
  },
  {
    title: "Prices with a comma in German",
    project: "webShop",
    daysAgo: 3.1,
    isArchived: true,
    pullRequest: { title: "Format prices by language", number: 206, state: "merged" },
    turns: [
      [
        "The German pages say 4.50 € and should say 4,50 €.",
        (turn) =>
          turn
            .edit(
              "src/format/price.ts",
              9,
              "  return (cents / 100).toFixed(2)",
              '  return new Intl.NumberFormat(language, { style: "currency", currency: "EUR" }).format(cents / 100)'
            )
            .run("npm test", { prints: " 207 passed (3.1 s)" })
            .say(
              "German and French prices have their comma, and the sign stands where people expect it."
            )
      ]
    ]
  },
  {
    title: "Pictures load before the text",
    project: "webShop",
    daysAgo: 3.6,
    turns: [
      [
        "On my phone the big picture comes first and the text jumps down after it.",
        (turn) =>
          turn
            .read("src/pages/Product.tsx", 143)
            .edit(
              "src/pages/Product.tsx",
              31,
              "  <img src={product.picture} />",
              '  <img src={product.picture} width={1200} height={800} loading="lazy" />'
            )
            .say(
              "The picture now keeps its place before it's there, so nothing jumps. Pictures further down wait until somebody scrolls."
            )
      ]
    ]
  },
  {
    title: "Back button empties the basket",
    project: "webShop",
    daysAgo: 4.3,
    pullRequest: { title: "Keep the basket when people go back", number: 203, state: "merged" },
    turns: [
      [
        "If you go back from the payment page your basket is empty. We lose orders that way.",
        (turn) =>
          turn
            .run("npm test -- basket", {
              prints: " ✗ keeps the basket until the order is paid",
              fails: true
            })
            .edit(
              "src/checkout/leave.ts",
              14,
              "  clearBasket()\n  goToBank(order)",
              "  goToBank(order)"
            )
            .run("npm test", { prints: " 206 passed (3.2 s)" })
            .say(
              "The basket was emptied on the way to the bank. Now it goes once the order is paid, and not before."
            )
      ]
    ]
  },
  {
    title: "Delivery days for the islands",
    project: "webShop",
    daysAgo: 5.2,
    turns: [
      [
        "The ferry takes parcels on Tuesdays and Thursdays only. Don't offer other days for the islands.",
        (turn) =>
          turn
            .read("src/delivery/days.ts", 77)
            .create(
              "src/delivery/islands.json",
              '{ "postcodes": ["25846", "25849", "25859", "25863"], "days": ["tue", "thu"] }\n'
            )
            .run("npm test", { prints: " 204 passed (3.0 s)" })
            .say(
              "Four postcodes only see Tuesday and Thursday now. An order after 14:00 on the day before moves to the next ferry."
            )
      ]
    ]
  },
  {
    title: "Update everything that is old",
    project: "webShop",
    daysAgo: 6.1,
    isArchived: true,
    turns: [
      [
        "Update our packages, but one at a time so that we see what breaks.",
        (turn) =>
          turn
            .run("npm outdated", {
              prints:
                "react-router  6.28.0  7.1.1\nzod           3.24.1  4.0.2\npino          9.5.0   9.6.0",
              fails: true
            })
            .run("npm test", { prints: " 204 passed (3.4 s)", takesMs: 12_000 })
            .say(
              "Two of three are in. The router changes how redirects work and touches checkout, so I'd do that in a quiet week."
            )
      ]
    ]
  },
  {
    title: "Tax report for March",
    project: "webShop",
    daysAgo: 7.4,
    turns: [
      [
        "The accountant needs all sales of March by tax rate, as a table she can open.",
        (turn) =>
          turn
            .run("node scripts/export-tax.js 2026-03 > march.csv", { prints: "1,204 orders" })
            .say(
              "| Rate | Net | Tax |\n| --- | ---: | ---: |\n| 7 % | €18,422.10 | €1,289.55 |\n| 19 % | €1,106.40 | €210.22 |\n\n`march.csv` has every order. Two refunds of April belong to March orders; I left them in April."
            )
      ]
    ]
  },
  {
    title: "Search finds no Gruyère",
    project: "webShop",
    daysAgo: 8.2,
    pullRequest: { title: "Search without accents", number: 198, state: "merged" },
    turns: [
      [
        "Typing gruyere finds nothing. Nobody types the accent.",
        (turn) =>
          turn
            .edit(
              "src/search/match.ts",
              6,
              "  return name.includes(text)",
              "  return plain(name).includes(plain(text))"
            )
            .run("npm test", { prints: " 203 passed (3.1 s)" })
            .say("Accents and capitals no longer matter. *creme fraiche* works, too.")
      ]
    ]
  },
  {
    title: "Newsletter sign-up twice",
    project: "webShop",
    daysAgo: 9.5,
    turns: [
      [
        "Some people are in the newsletter list twice and complain.",
        (turn) =>
          turn
            .run("node scripts/find-doubles.js", { prints: "41 addresses differ only in capitals" })
            .say(
              "41 people are in there twice, since *Anna@* and *anna@* counted as two. I can merge them: the older entry stays, with its consent. Shall I?"
            )
      ],
      [
        "Yes please.",
        (turn) =>
          turn
            .run("node scripts/find-doubles.js --merge", { prints: "41 merged, 0 left" })
            .say("Merged. New sign-ups are compared without capitals from now on.")
      ]
    ]
  },
  {
    title: "Try the new router",
    project: "webShop",
    daysAgo: 10.3,
    isArchived: true,
    turns: [
      [
        "Try the router update on a branch and tell me how bad it is.",
        (turn) =>
          turn
            .run("npm run build", {
              prints: "src/checkout/leave.ts(14,3): error TS2345\n… and 27 more",
              fails: true,
              takesMs: 15_000
            })
            .fail("The session ran out of its time while it was building.", "time_limit")
      ]
    ]
  },
  {
    title: "Cookie banner without cookies",
    project: "webShop",
    daysAgo: 11.6,
    turns: [
      [
        "Do we need the cookie banner at all?",
        (turn) =>
          turn
            .run('grep -rn "document.cookie" src', { prints: "src/basket/store.ts:12" })
            .say(
              "No. The only cookie is the basket, and that one needs no consent. You could remove the banner and its 84 kB of script today."
            )
      ]
    ]
  },
  {
    title: "Closed for the harbour festival",
    project: "webShop",
    daysAgo: 12.4,
    turns: [
      [
        "We're closed for the week of the harbour festival. People may order, and should know when it leaves.",
        (turn) =>
          turn
            .create(
              "src/delivery/closed.json",
              '[{ "why": "harbour festival", "from": "monday", "days": 7 }]\n'
            )
            .run("npm test", { prints: " 201 passed (3.0 s)" })
            .say(
              "Basket, order mail and invoice name the first day after your holidays. Fresh cheese can't be ordered for that time."
            )
      ]
    ]
  },
  {
    title: "Readable order numbers",
    project: "webShop",
    daysAgo: 13.2,
    turns: [
      [
        "People read order numbers to us on the phone. Make them shorter, and without letters that sound alike.",
        (turn) =>
          turn
            .create("src/orders/makeNumber.ts", 'const LETTERS = "ACDEFHJKLMNPRTWXY"\n')
            .run("npm test", { prints: " 199 passed (3.0 s)" })
            .say(
              "New orders read like *TW-4821-K*. Old ones keep their number, and the search finds both."
            )
      ]
    ]
  }
]
