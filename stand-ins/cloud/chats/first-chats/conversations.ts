import type { FirstChat } from "./FirstChat.ts"
import { nightWatch } from "./nightWatch.ts"

/** The chats of somebody who runs a small dairy by the harbour, the newest first. */
export const conversations: readonly FirstChat[] = [
  {
    title: "Power failure in the cold room",
    daysAgo: 0,
    turns: [
      [
        "The power went out last night and the cold room warmed up before anyone noticed. How long do we have next time before the soft cheese passes 8 °C?"
      ]
    ]
  },
  {
    title: "Names for the washed-rind cheese",
    daysAgo: 0,
    isUnread: true,
    turns: [
      [
        "We need a name for the new washed-rind cheese. It's small, orange, and smells of the harbour.",
        "Five that say so without apologising for it:\n\n1. **Low Tide**\n2. **Rope Store**\n3. **Lantern**\n4. **Old Quay**\n5. **Foghorn**\n\nI'd taste it next to the name. *Low Tide* promises salt and keeps the promise."
      ],
      [
        "Low Tide is good. Is it taken?",
        "There's a *Low Tide* beer from Skagen and a chewing gum, but no cheese and no dairy product in the trade mark register of your three markets. Class 29 is free. Before you print labels, have somebody confirm it: I searched for the exact words only."
      ]
    ]
  },
  {
    title: "Notes from the supplier call",
    daysAgo: 0,
    isUnread: true,
    project: "new shop",
    turns: [
      [
        "Put my notes in order: glass door fridge 6 wks, 2 doors 1900 each, third free if ordered before fri?? delivery thu only, no lift, old one they take back 80",
        "**Fridges for the new shop**\n\n- Two glass doors at €1,900 each, delivered in six weeks\n- A third one free if you order **before Friday**. You put two question marks there, so get it in writing.\n- Delivery on Thursdays only, up to the door: they have no lift\n- They take the old one for €80. It isn't clear who pays whom.\n\nTwo things to ask: who carries them in, and who owes the €80?"
      ]
    ]
  },
  {
    title: "Label text, German and French",
    daysAgo: 0,
    isOfChatProduct: true,
    turns: [
      [
        "Translate for a label, German and French: Made from raw milk. Keep between 2 and 6 °C. Eat within three days of opening.",
        "| German | French |\n| --- | --- |\n| Aus Rohmilch hergestellt. | Au lait cru. |\n| Bei 2 bis 6 °C lagern. | À conserver entre 2 et 6 °C. |\n| Nach dem Öffnen innerhalb von drei Tagen verzehren. | À consommer dans les trois jours après ouverture. |\n\nIn both countries the raw milk has to stand in the same field of view as the name."
      ]
    ]
  },
  {
    title: "Spring catalogue copy",
    daysAgo: 1,
    isPinned: true,
    project: "spring catalogue",
    turns: [
      [
        "Two lines for the first page of the spring catalogue. No exclamation marks.",
        "The cows are back on the salt meadow. You'll taste it from April on."
      ],
      ["Shorter.", "The cows are back on the meadow.\nYou'll taste it."]
    ]
  },
  {
    title: "Letters to the council",
    daysAgo: 2,
    isPinned: true,
    turns: [
      [
        "The council wants to close the quay road on Saturdays. Write a letter that is polite and says what it costs us.",
        "Dear members of the council,\n\nclosing the quay road on Saturdays would cut our shop off on the day that brings 40 % of its week. Last year that was €61,000 between May and September.\n\nWe understand why people want to walk there. Could the road stay open until eleven? By then our deliveries are in and the market is set up.\n\nWe'd be glad to show you how a Saturday morning looks.\n\nYours sincerely"
      ]
    ]
  },
  {
    title: "Weekly numbers",
    daysAgo: 3,
    isPinned: true,
    isOfChatProduct: true,
    turns: [
      [
        "Shop 8,420, market 2,310, restaurants 5,975, online 1,140. Last week 8,015, 2,540, 5,610, 990. Anything odd?",
        "| | This week | Last week | Change |\n| --- | ---: | ---: | ---: |\n| Shop | 8,420 | 8,015 | +5.1 % |\n| Market | 2,310 | 2,540 | −9.1 % |\n| Restaurants | 5,975 | 5,610 | +6.5 % |\n| Online | 1,140 | 990 | +15.2 % |\n| **Together** | **17,845** | **17,155** | **+4.0 %** |\n\nOnly the market fell. It rained on Saturday, so I wouldn't read more into it."
      ]
    ]
  },
  {
    title: "Monday briefing",
    daysAgo: 2,
    isScheduled: true,
    isUnread: true,
    turns: [
      [
        "What do I need to know this week?",
        "- **Tuesday:** the lab collects samples at 8. Tank 2 is due.\n- **Wednesday:** milk price for May comes out around noon.\n- **Friday:** last day to order the fridges with the third one free.\n\nThe weather stays below 14 °C, so the market stall needs no ice."
      ]
    ]
  },
  {
    title: "Milk prices since January",
    daysAgo: 3,
    turns: [
      [
        "How did the milk price move since January? We pay our farmers 2 cents above the average.",
        "It rose until March and has been falling since:\n\n| Month | Average | You pay |\n| --- | ---: | ---: |\n| January | 46.1 ct | 48.1 ct |\n| February | 46.9 ct | 48.9 ct |\n| March | 47.4 ct | 49.4 ct |\n| April | 46.6 ct | 48.6 ct |\n\nAt 9,000 litres a week the April fall saves you about €310 a month."
      ]
    ]
  },
  {
    title: "Reply to the harbour market",
    daysAgo: 4,
    turns: [
      [
        "They offer us the corner stall for 30 % more. Say yes, but only if we get power there.",
        "Hello Ines,\n\nthe corner stall would suit us, also at the new price, if it has its own power socket: the cheese has to stay below 6 °C all day. Is there one, or can you have one put in before May?\n\nIf so, we'll take it for the season."
      ]
    ]
  },
  {
    title: "Shelf plan for the new shop",
    daysAgo: 4,
    project: "new shop",
    turns: [
      [
        "The wall is 4.20 m wide. Shelves are 60 cm or 90 cm. What fits without a gap?",
        "Three ways leave no gap at all:\n\n- 7 × 60 cm\n- 4 × 60 cm and 2 × 90 cm\n- 1 × 60 cm and 4 × 90 cm\n\nTake the second: wide shelves in the middle where people stand, narrow ones at the sides."
      ]
    ]
  },
  {
    title: "How to read a lab report",
    daysAgo: 5,
    isOfChatProduct: true,
    turns: [
      [
        'The lab writes "Enterobacteriaceae < 10 cfu/g". Is that good?',
        "Yes. It means that they found none, and that their method would have shown ten or more in a gram. For soft cheese from raw milk up to 1,000 are allowed at the end of making."
      ]
    ]
  },
  {
    title: "Job advert, second dairy hand",
    daysAgo: 6,
    turns: [
      [
        "We look for a second dairy hand. Early mornings, no experience needed, every third weekend off… no, every second.",
        "**We make cheese. Help us.**\n\nYou start at 5:30 and are done by 14:00. You learn everything here, from the first milk to the last wash. Every second weekend is yours.\n\nWhat you need: warm hands, a careful eye, and an alarm clock that works.\n\nCall Nora, or come by any morning after nine."
      ]
    ]
  },
  {
    title: "Interview questions",
    daysAgo: 6,
    turns: [
      [
        "Six questions for the interviews that aren't the usual ones.",
        "1. What did you last repair, and did it hold?\n2. How do you get up at 4:30? Tell me about a week in which you had to.\n3. You drop a tray of forty cheeses. What do you do first?\n4. What smell can't you stand?\n5. When did you last tell somebody that they were wrong?\n6. What would you like to be good at in a year?"
      ]
    ]
  },
  {
    title: "Whey: what else can we make?",
    daysAgo: 6,
    isOfChatProduct: true,
    turns: [
      [
        "We pour away 5,000 litres of whey a week. What else can we make from it?",
        "In the order of how soon it pays:\n\n1. **Sell it to the pig farm.** One tank, one pump, from next week on.\n2. **Ricotta.** About 200 kg a week. You have the kettle already.\n3. **Whey butter.** Little work, but only 25 kg.\n4. **A drink.** People like it, and it takes a year until they do.\n\nStart with the first two: what is left of the ricotta can still go to the pigs."
      ]
    ]
  },
  {
    title: "Opening hours over Easter",
    daysAgo: 9,
    turns: [
      [
        "Write a sign: closed Good Friday and Easter Monday, Saturday open an hour longer.",
        "**Easter**\n\nGood Friday: closed\nSaturday: 8 to 15\nEaster Monday: closed\n\nFrom Tuesday we're here as always."
      ]
    ]
  },
  {
    title: "Why is the rind sticky?",
    daysAgo: 10,
    turns: [
      [
        "The rind of the washed cheese turns sticky after two weeks.",
        "Most often the brine is too weak or the air too wet. Measure both: the brine should have 3 to 5 % salt, the room 92 to 94 % humidity. If both are right, wash every third day in place of every second."
      ],
      [
        "Brine is at 2 %.",
        "Then that's it. Bring it to 4 %: 20 g more salt for each litre. The batches that are sticky already can be saved with one dry day at 85 %."
      ]
    ]
  },
  {
    title: "Questions for the bank",
    daysAgo: 12,
    turns: [
      [
        "What should I ask the bank about the loan for the shop?",
        "- Can we pay back early, and what does it cost?\n- Is the rate fixed for the whole time, or only for the first years?\n- What do you want as a security: the shop, the stock, or me?\n- What happens if we open three months late?\n\nThe last one decides more than half a percent of interest."
      ]
    ]
  },
  {
    title: "Which question do people ask first?",
    daysAgo: 13,
    earlierVersions: [
      [
        "What do people ask?",
        "In your shop, or about cheese in general? For the shop I'd need the notes from the counter."
      ],
      [
        "What do people ask in the shop?",
        "Mostly where the milk comes from, whether the rind can be eaten, and how long it keeps."
      ],
      [
        "What do people ask in the shop? Look at the notes from the counter.",
        "I count 212 notes since January. The first three are the rind (61), the milk (48) and how long it keeps (37)."
      ],
      [
        "What do people ask first in the shop? Use the notes since March.",
        "Since March it's the milk: 31 of 84. The salt meadow was in the newspaper that week."
      ]
    ],
    turns: [
      [
        "Which question do people ask first in the shop, and what should we answer? Use the notes since March.",
        '**"Where is the milk from?"** 31 of 84 asked that first.\n\nAnswer with a place that they can picture: *"From the salt meadow behind the lighthouse. You can see the cows from the quay."*'
      ]
    ]
  },
  {
    title: "Invoice that doesn't add up",
    daysAgo: 15,
    hasFailed: true,
    turns: [
      [
        "This invoice says 1,284.20 but I get 1,248.20. Who is wrong?",
        "Let me add up the lines one by one. The first eleven come to"
      ]
    ]
  },
  {
    title: "Night watch of the ripening room",
    daysAgo: 16,
    turns: nightWatch
  },
  {
    title: "A toast for Henrik",
    daysAgo: 18,
    isOfChatProduct: true,
    turns: [
      [
        "Henrik retires after 31 years. Three sentences for a toast, warm but dry.",
        "Henrik has turned about four hundred thousand cheeses, and he still says good morning to each. In thirty-one years he was late once, and the ferry apologised. We'll miss him at 5:30, and he won't miss us at all."
      ]
    ]
  },
  {
    title: "Pictures for the catalogue",
    daysAgo: 19,
    project: "spring catalogue",
    turns: [
      [
        "What pictures do we need for the catalogue? Twelve pages.",
        "One large picture a page, and they should change in distance:\n\n- **Far:** the meadow, the quay in the morning, the dairy from the water\n- **Near:** hands in the vat, the first cut, salt on a rind\n- **People:** Henrik at the kettle, somebody at the market who eats\n\nThat's eight. Leave the other four pages to the cheeses alone, on a plain table."
      ]
    ]
  },
  {
    title: "Print run and paper",
    daysAgo: 21,
    project: "spring catalogue",
    turns: [
      [
        "3,000 copies at 1.10 or 5,000 at 0.82. We sent 2,700 last year.",
        "3,000 copies cost €3,300, 5,000 cost €4,100. You'd pay €800 for 2,000 copies that nobody has asked for so far. Take 3,000, unless the new shop wants a stack by the door."
      ]
    ]
  },
  {
    title: "Sorting the mailing list",
    daysAgo: 24,
    turns: [
      [
        "A formula for a sheet: column B holds an address, I want what stands after the @ in column C.",
        '```\n=MID(B2, FIND("@", B2) + 1, LEN(B2))\n```\n\nPut it into C2 and pull it down. A cell without an @ shows an error, so you find the wrong ones on the way.'
      ]
    ]
  },
  {
    title: "Allergens on the menu",
    daysAgo: 27,
    turns: [
      [
        "The bistro serves our cheese with walnut bread and honey. Which allergens have to be on the card?",
        "Milk (the cheese), gluten from wheat or rye (the bread) and nuts (the walnuts, named as such). Honey isn't on the list of fourteen, but not for children under one."
      ]
    ]
  },
  {
    title: "Better mornings",
    daysAgo: 30,
    isOfChatProduct: true,
    turns: [
      [
        "I sleep badly before market days.",
        "Pack the van the evening before, down to the knives, and write the list of what is left on one piece of paper. What is on paper doesn't have to be kept in your head. If it goes on for weeks, talk to your doctor too."
      ]
    ]
  },
  {
    title: "Cheese in the post :wheel:",
    daysAgo: 33,
    turns: [
      [
        "How do I send soft cheese by post in May?",
        "In a box with 3 cm of wood wool all around, two cold packs for each kilo, and never on a Thursday or Friday. It then stays below 8 °C for about 30 hours. From June on use the cold courier."
      ]
    ]
  },
  {
    title: "Rules for tasting",
    daysAgo: 37,
    isShared: true,
    turns: [
      [
        "Write the rules for our tasting evenings. Short.",
        "1. Smell first.\n2. From mild to strong.\n3. Water between, wine with.\n4. Nobody is wrong.\n5. The last piece goes to whoever washes up."
      ]
    ]
  },
  {
    title: "Price list for restaurants",
    daysAgo: 41,
    isShared: true,
    turns: [
      [
        "Restaurants get 18 % off from 5 kg, 25 % from 15 kg. The cheeses are 24, 29 and 34 a kilo.",
        "| A kilo | Up to 5 kg | From 5 kg | From 15 kg |\n| --- | ---: | ---: | ---: |\n| Meadow | €24.00 | €19.68 | €18.00 |\n| Old Quay | €29.00 | €23.78 | €21.75 |\n| Low Tide | €34.00 | €27.88 | €25.50 |"
      ]
    ]
  },
  {
    title: "The van needs new tyres",
    daysAgo: 45,
    turns: [
      [
        "Summer tyres or all-season for the van? We drive 18,000 km a year, hardly any snow.",
        "All-season tyres. You save two changes a year, about €120, and with 18,000 km you'd replace either kind after three years. For the one snowy week take the ferry."
      ]
    ]
  },
  {
    title: "Insurance for the market stall",
    daysAgo: 49,
    turns: [
      [
        "Does our insurance cover the stall when the wind takes it?",
        "Your policy covers \"the business premises in Quay Road 4\". A stall on the square isn't part of them. Ask for liability outside the premises: it's the part that pays when the tent hits a car."
      ]
    ]
  },
  {
    title: "Translate the ferry timetable",
    daysAgo: 53,
    isOfChatProduct: true,
    turns: [
      [
        'What does "kjøres ikke røde dager" mean?',
        '"Doesn\'t run on red days": Sundays and public holidays, which are printed in red in Norwegian calendars.'
      ]
    ]
  },
  {
    title: "Old logo or new logo",
    daysAgo: 58,
    isArchived: true,
    turns: [
      [
        "Half of us want the old logo back.",
        "Then ask those who don't work here. Put both on the counter for a week, each on a jar, and let people drop a coin into the one they like. You'll know by Saturday, and have something for Henrik's party."
      ]
    ]
  },
  {
    title: "Christmas boxes, what was left",
    daysAgo: 63,
    isArchived: true,
    turns: [
      [
        "We made 240 Christmas boxes and 31 were left. How many next year?",
        "You ran out of the small one on the 19th and kept all 31 of the large one. Make 150 small and 75 large: 225 in all, and fewer left over."
      ]
    ]
  },
  {
    title: "Website text, first try",
    daysAgo: 68,
    isArchived: true,
    isOfChatProduct: true,
    turns: [
      [
        "One sentence for the top of our website.",
        "Cheese from the salt meadow, made by the harbour."
      ]
    ]
  },
  {
    title: "Who keeps the keys",
    daysAgo: 72,
    daysLeft: 5,
    turns: [
      [
        "We have 4 keys for 7 people. Who should have one?",
        "Whoever opens, whoever closes, and one that never leaves the building next door. The fourth stays in the safe. Write down who has which: it's the list that you'll need, not the key."
      ]
    ]
  },
  {
    title: "Plans for the back yard",
    daysAgo: 77,
    project: "new shop",
    turns: [
      [
        "The yard behind the new shop is 6 by 9 metres. Tables or parking?",
        "Tables. Two cars fit in there, or six tables. On a dry Saturday six tables bring about €400, and two parked cars bring two people."
      ]
    ]
  },
  {
    title: "Stock count in the harbour store",
    daysAgo: 81,
    isInOtherWorkspace: true,
    turns: [
      [
        "Count says 318 wheels, the list says 324. What now?",
        "Six wheels are 1.9 %. First look for a delivery that was written down on the wrong day: the 14th has one of exactly six. If that isn't it, count the top shelf again."
      ]
    ]
  },
  {
    title: "What can you do?",
    daysAgo: 88,
    isOfChatProduct: true,
    turns: [
      [
        "What can you do?",
        "Read, write, reckon and look things up. Give me a letter you don't want to write, a table that doesn't add up, or a question that you'd ask a patient colleague."
      ]
    ]
  }
]
