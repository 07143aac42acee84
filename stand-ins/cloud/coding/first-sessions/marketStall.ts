/*
 * Holds the scripted sessions of the market stall in the same form as those of the cold room, as
 * data that does nothing until firstSessions.ts plays it. The figures within an entry depend on
 * each other: what a command prints, the edit beside it and the closing words tell one story. In
 * the tax entry, at a rate of 7, the old line takes 56 cents from €8.00 and the new one 52, which
 * are the 4 cents in the answer. Whoever changes one of them has to go through the others.
 */
import { findRepository } from "../projects/repositories.ts"
import type { FirstSession } from "./FirstSession.ts"

/**
 * A minute in days, the unit of `daysAgo`; `3 * minute` comes out as 180,000 ms before now. The
 * receipts entry needs so small an age because its second command takes 45 minutes: at 3 minutes
 * the session is still at work when it's made, and its last words are yet to come. With an age of
 * an hour the whole answer would be there from the start. The other entries are hours or days old
 * and give plain fractions, such as 0.12 for a little under three hours.
 */
const minute = 1 / (24 * 60)
/**
 * Only the entry about upside-down labels uses it, as its change belongs to the printer and not to
 * the till. Pull requests 88 and 85 name no repository and so get the first one of the project.
 * Those two share one numbering, in which the newer has the higher number; 31 stands outside it.
 */
const printer = findRepository("label-printer")

/** Work on the till and the labels of the market stall, the newest first. */
export const marketStall: readonly FirstSession[] = [
  {
    title: "Count last season's receipts",
    project: "marketStall",
    daysAgo: 3 * minute,
    turns: [
      [
        "Go through all receipts of last season and tell me which cheese people buy together.",
        (turn) =>
          turn
            .run("ls receipts | wc -l", { prints: "48,211" })
            .say(
              "48,211 receipts, some of them photographed. That takes a while; you can close this window."
            )
            .run("cargo run --release --bin read-receipts", {
              prints: "48,211 read, 37 unreadable",
              takesMs: 45 * 60 * 1000
            })
            .say(
              "Whoever buys *Low Tide* takes the quince paste along, in four of ten cases. Put them side by side."
            )
      ]
    ]
  },
  {
    title: "Two tills, one drawer",
    project: "marketStall",
    daysAgo: 0.12,
    task: "choose first",
    turns: [
      [
        "On Saturdays we use two tills and one cash drawer, and the sums never match in the evening.",
        (turn) =>
          turn
            .read("src/drawer.rs", 158)
            .say(
              "Each till thinks that the drawer is its own. There are two ways out, and it depends on how you work at the stall."
            )
            .askQuestions({
              question: "Who counts the drawer in the evening?",
              context: "Both tills write down every payment, so nothing is lost either way.",
              options: [
                "One person, for both tills (Recommended)",
                "Each person, for their own till"
              ],
              optionDescriptions: [
                "The drawer gets a sum of its own, and the tills add to it.",
                "The tills ask who pays in, and split the sum."
              ],
              recommendedOptions: [true, false]
            })
      ]
    ]
  },
  {
    title: "Tax on the receipt is wrong",
    project: "marketStall",
    daysAgo: 0.7,
    isUnseen: true,
    pullRequest: { title: "Take the tax out of the price, not on top", number: 88 },
    turns: [
      [
        "A customer says our receipts show too much tax. Is she right?",
        (turn) =>
          turn
            .run("cargo test receipt", { prints: "splits_vat_by_rate ... FAILED", fails: true })
            .edit(
              "src/receipt.rs",
              118,
              "        let vat = (gross * rate / 100).round();",
              "        let vat = (gross * rate / (100 + rate)).round();"
            )
            .run("cargo test", { prints: "test result: ok. 55 passed; 0 failed" })
            .say(
              "She is. You paid the right tax all along; only the line on the receipt was too high, by 4 cents on €8."
            )
      ]
    ]
  },
  {
    title: "Labels come out upside down",
    project: "marketStall",
    daysAgo: 1.6,
    pullRequest: { title: "Turn labels by the roll's direction", number: 31, repository: printer },
    turns: [
      [
        "With the new roll all labels are upside down.",
        (turn) =>
          turn
            .read("printer/layout.py", 90)
            .edit(
              "printer/layout.py",
              44,
              "    page.rotate(0)",
              "    page.rotate(180 if roll.is_outside_wound else 0)"
            )
            .say(
              "The new rolls are wound the other way. Choose *outside* once in the printer's settings, and it stays."
            )
      ]
    ]
  },
  {
    title: "Till without the internet",
    project: "marketStall",
    daysAgo: 2.4,
    pullRequest: { title: "Sell while there is no connection", number: 85, state: "merged" },
    turns: [
      [
        "There's no signal behind the church. The till has to work there, too.",
        (turn) =>
          turn
            .create(
              "src/outbox.rs",
              "/// Sales that the shop has not heard of yet, in their order.\npub struct Outbox {}\n"
            )
            .run("cargo test", { prints: "test result: ok. 52 passed; 0 failed" })
            .say(
              "Sales wait on the till and go out when there's a signal, each of them once. Cards still need a connection; the till says so before somebody holds one out."
            )
      ]
    ]
  },
  {
    title: "Weigh with the new scale",
    project: "marketStall",
    daysAgo: 3.8,
    turns: [
      [
        "We have a new scale. It has a cable like the old one, but the till sees nothing.",
        (turn) =>
          turn
            .run("dmesg | tail -2", {
              prints: "usb 1-2: ch341-uart converter now attached to ttyUSB0"
            })
            .edit("src/scale.rs", 12, "const BAUD: u32 = 4800;", "const BAUD: u32 = 9600;")
            .say(
              "It speaks twice as fast. Both scales work now: the till tries one speed, and then the other."
            )
      ]
    ]
  },
  {
    title: "Best-before dates on labels",
    project: "marketStall",
    daysAgo: 4.9,
    isArchived: true,
    turns: [
      [
        "Labels should say best before, three weeks from the day they are printed. Ten days for fresh cheese.",
        (turn) =>
          turn
            .create("printer/best_before.toml", "usual = 21\nfresh = 10\n")
            .run("pytest -q", { prints: "29 passed in 0.61s" })
            .say("Done. The days stand in a small file, if the lab ever tells you other numbers.")
      ]
    ]
  },
  {
    title: "Big buttons for cold fingers",
    project: "marketStall",
    daysAgo: 6.4,
    turns: [
      [
        "In January nobody hits the buttons with gloves on. Bigger, please, and the ones we use most on top.",
        (turn) =>
          turn
            .read("src/ui/keys.rs", 175)
            .say(
              "The twelve products that make 80 % of your sales get a key of 22 mm each. Everything else is one touch further away."
            )
      ]
    ]
  },
  {
    title: "Change for a fifty",
    project: "marketStall",
    daysAgo: 7.9,
    turns: [
      [
        "The till should say which notes and coins to give back.",
        (turn) =>
          turn
            .create(
              "src/change.rs",
              "/// The fewest pieces that make up the sum, from what is in the drawer.\n"
            )
            .run("cargo test", { prints: "test result: ok. 48 passed; 0 failed" })
            .say("It names notes and coins, and only those that are still in the drawer.")
      ]
    ]
  },
  {
    title: "A receipt by mail",
    project: "marketStall",
    daysAgo: 9.2,
    turns: [
      [
        "Some people don't want paper. Can they get the receipt by mail?",
        (turn) =>
          turn
            .read("src/receipt.rs", 203)
            .say(
              "Yes, with a code on the screen that they photograph. Then you never have to type an address in the rain, and we keep none. It's half a day of work."
            )
      ]
    ]
  },
  {
    title: "Clock goes wrong in the van",
    project: "marketStall",
    daysAgo: 10.8,
    turns: [
      [
        "Every Monday the till believes it's 1970.",
        (turn) =>
          turn
            .run("cat /sys/class/rtc/rtc0/since_epoch", { prints: "412", fails: false })
            .say(
              "Its clock has a battery of its own, and that's empty: a CR2032, behind the screen. Until then it asks the phone for the time when it starts."
            )
      ]
    ]
  },
  {
    title: "Which stall sold what",
    project: "marketStall",
    daysAgo: 13.5,
    turns: [
      [
        "We had two stalls in the summer. Can you still tell their sales apart?",
        (turn) =>
          turn
            .run("cargo run --bin sales -- --by till", {
              prints: "till-1  €31,204\ntill-2  €18,977"
            })
            .say(
              "Yes, each till wrote its name down. The one at the church sold less, but twice as much for each hour. I'd give it the whole Saturday."
            )
      ]
    ]
  }
]
