import type { FirstSession } from "./FirstSession.ts"

/** Work of other projects and of none, the newest first. */
export const others: readonly FirstSession[] = [
  {
    title: "Rename 600 photos by what is on them",
    project: "none",
    daysAgo: 0.6,
    turns: [
      [
        "I have 600 photos called IMG_something. Write me a script that names them after the product on them.",
        (turn) =>
          turn
            .create("rename.py", "# Reads the label on each picture. Asks where it isn't sure.\n")
            .run("python rename.py --dry-run photos", { prints: "571 named, 29 to ask about" })
            .say(
              "It would name 571 by themselves and ask you about 29. It changes nothing until you leave out `--dry-run`."
            )
      ]
    ]
  },
  {
    title: "When does the tide turn on Saturday?",
    project: "none",
    daysAgo: 1.3,
    turns: [
      [
        "Write me something that tells the next low tide at our quay, for the shop window.",
        (turn) =>
          turn
            .create("tide.js", "const nextLow = (now) => table.find(({ at }) => at > now)\n")
            .run("node tide.js", { prints: "Low tide 13:42, 0.4 m" })
            .say(
              "A page with one large line, which looks again every minute. On Saturday it's 13:42, so people can walk round the quay from noon."
            )
      ]
    ]
  },
  {
    title: "Read the old milk ledger",
    project: "milkLedger",
    daysAgo: 2.1,
    turns: [
      [
        "What did we pay the farmers in 2019?",
        (turn) =>
          turn
            .run("git clone https://github.com/tidewater-dairy/milk-ledger", {
              prints: "remote: Repository not found.",
              fails: true
            })
            .fail(
              "The repository of this project is gone, or nobody may read it any more.",
              "repository_gone"
            )
      ]
    ]
  },
  {
    title: "Regular expression for IBANs",
    project: "none",
    daysAgo: 2.9,
    turns: [
      [
        "A regular expression that finds German IBANs in a text, with or without spaces.",
        (turn) =>
          turn.say(
            "```\n\\bDE\\d{2}(?: ?\\d{4}){4} ?\\d{2}\\b\n```\n\nIt finds what looks like one. Whether it is one, only the two digits after *DE* tell; I can add that check."
          )
      ]
    ]
  },
  {
    title: "Clashes in the evening timetable",
    project: "timetable",
    daysAgo: 3.2,
    isReadOnly: true,
    pullRequest: { title: "No room for two courses at once", number: 8 },
    turns: [
      [
        "Find rooms that are booked twice this term.",
        (turn) =>
          turn
            .run("python clashes.py term.csv", {
              prints: "Tue 19:00  room 4  Spanish 2 / Book-keeping"
            })
            .say(
              "One: on Tuesdays at seven, Spanish 2 and Book-keeping are both in room 4. Room 6 is free then."
            )
      ]
    ]
  },
  {
    title: "Compare three invoices",
    project: "none",
    daysAgo: 4.1,
    turns: [
      [
        "Three invoices of the same supplier, three totals. Which one is right?",
        (turn) =>
          turn
            .run("python compare.py *.pdf", {
              prints: "INV-118: 642.60\nINV-118a: 624.60\nINV-118b: 642.60"
            })
            .say(
              "The first and the last agree, and their lines add up. In the second somebody has swapped two digits. Pay €642.60."
            )
      ]
    ]
  },
  {
    title: "A calendar file from the market plan",
    project: "none",
    daysAgo: 4.8,
    turns: [
      [
        "Make calendar entries from the market plan, with a reminder the evening before.",
        (turn) =>
          turn
            .create("markets.ics", "BEGIN:VCALENDAR\nVERSION:2.0\n…\nEND:VCALENDAR\n")
            .say(
              "26 markets, each with a reminder at 18:00 on the day before. Whit Monday is in the plan twice; I took it once."
            )
      ]
    ]
  },
  {
    title: "Milk prices by farmer",
    project: "milkLedger",
    daysAgo: 5.5,
    isArchived: true,
    turns: [
      [
        "A chart of the milk price by farmer since 2021.",
        (turn) =>
          turn
            .run("python chart.py --from 2021", { prints: "wrote prices.svg" })
            .say(
              "All five follow the market. Hansen gets half a cent more since autumn, as you agreed for the salt meadow."
            )
      ]
    ]
  },
  {
    title: "Clean up the shared drive",
    project: "none",
    daysAgo: 6.2,
    turns: [
      [
        "Find files on the shared drive that are there several times. Delete nothing.",
        (turn) =>
          turn
            .run("fdupes -r -S drive | head", { prints: "4.1 GB in 1,318 files", takesMs: 20_000 })
            .say(
              "4.1 GB are copies, and most are the same 40 photos in every catalogue folder. The list is in `copies.txt`, the largest first."
            )
      ]
    ]
  },
  {
    title: "Macro for the price list",
    project: "none",
    daysAgo: 6.9,
    turns: [
      [
        "Raise all prices by 3 % and round them to 10 cents, but never above 9.90.",
        (turn) =>
          turn.say(
            "```\n=MIN(9.9, ROUND(B2 * 1.03, 1))\n```\n\nPut it in C2 and pull it down. Two prices are above 9.90 today and would fall: the gift box and the whole wheel. Leave those out."
          )
      ]
    ]
  },
  {
    title: "Why does the printer print blank pages?",
    project: "none",
    daysAgo: 7.6,
    turns: [
      [
        "Every print job ends with an empty page.",
        (turn) =>
          turn
            .run("lpoptions -p office -l | grep -i separator", {
              prints: "job-sheets/Banner: *standard none"
            })
            .say(
              "The printer adds a sheet between jobs. `lpadmin -p office -o job-sheets-default=none` switches that off."
            )
      ]
    ]
  },
  {
    title: "Tell cheese and crust apart",
    project: "none",
    daysAgo: 8.5,
    turns: [
      [
        "Could a camera see when the rind is ready? I have photos of every day.",
        (turn) =>
          turn
            .run("python look.py rind/*.jpg", { prints: "day 1–21, 63 photos" })
            .say(
              "With your 63 photos it tells day 5 from day 15, and no more than that. The light differs too much. Hang a lamp, take a photo at the same hour for a month, and ask me again."
            )
      ]
    ]
  },
  {
    title: "Move the ledger into a spreadsheet",
    project: "milkLedger",
    daysAgo: 9.7,
    turns: [
      [
        "We want to keep the ledger in a spreadsheet from now on. Take everything out of the repository.",
        (turn) =>
          turn
            .run("python export.py --xlsx", { prints: "5 farmers, 1,826 days, 9,130 rows" })
            .say(
              "`ledger.xlsx` has a sheet for each farmer and one with all of them. Sums by month match the old ones to the cent. After that you no longer need the repository."
            )
      ]
    ]
  },
  {
    title: "Backup before the holidays",
    project: "none",
    daysAgo: 11.9,
    turns: [
      [
        "Is our backup worth anything? I've never tried to get something back.",
        (turn) =>
          turn
            .run("restic check --read-data-subset=10%", {
              prints: "no errors were found",
              takesMs: 30_000
            })
            .run("restic restore latest --include invoices/2025 --target try", {
              prints: "412 files"
            })
            .say(
              "It is. I got all invoices of 2025 back in two minutes, and they open. Only the phone's photos are not in it."
            )
      ]
    ]
  },
  {
    title: "Letters to 80 customers",
    project: "none",
    daysAgo: 12.8,
    turns: [
      [
        "One letter, 80 addresses, and each one should begin with the right name.",
        (turn) =>
          turn
            .run("python letters.py customers.csv", {
              prints: "80 letters, 3 without a first name"
            })
            .say(
              "`letters.pdf` has 80 pages in the order of the envelopes. Three people have no first name in your list; they get *Good morning*."
            )
      ]
    ]
  },
  {
    title: "How old is our domain?",
    project: "none",
    daysAgo: 13.7,
    turns: [
      [
        "When does our domain run out, and who owns it?",
        (turn) =>
          turn
            .run("whois tidewater-dairy.example", {
              prints: "Registered: 2011-05-02\nExpires: 2027-05-02"
            })
            .say(
              "It's yours since 2011 and paid until May 2027. The address on record is the old shop; change it, or the reminder goes there."
            )
      ]
    ]
  }
]
