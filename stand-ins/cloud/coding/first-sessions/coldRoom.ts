/*
 * Holds the scripted sessions of the cold room as plain data, which `make` in firstSessions.ts
 * turns into stored sessions with timelines. A turn pairs a prompt with a function that writes the
 * answer on the `turn` it's given, so nothing of an answer is built until `play` calls that
 * function. Turns stand in the order they happened, and `daysAgo` dates the last one. Nothing
 * sorts the entries later, so their order here is kept. An entry's place also goes into its id: a
 * new one at the top shifts the ids of all that follow, in the lists after this one too.
 */
import { findRepository } from "../projects/repositories.ts"
import type { FirstSession } from "./FirstSession.ts"

/**
 * One minute as a fraction of a day, because `daysAgo` counts days. `12 * minute` is about 0.00833
 * days, which `make` turns back into 720,000 ms before now. That age matters for the power cut
 * session. Its first helper starts with the turn and takes 4 minutes, so it's through after 4 of
 * the 12. The second starts then and needs 55 minutes, so it's 8 minutes into its work when the
 * sessions are made. With an age above 59 minutes both would be through from the beginning.
 */
const minute = 1 / (24 * 60)
/**
 * Looked up once, when the module loads, for the one pull request here that isn't in the project's
 * own repository. `make` prefers a pull request's `repository` and otherwise takes the first one
 * of the project, so without this number 12 would be shown as a pull request of the cold room. The
 * others leave the field out, and their numbers fall with age as in one repository: 57 at half a
 * day, 54 at 3.4 days. The counts of passed tests do the same, 88, 87, 84 and 81, so a new entry
 * should fit in between.
 */
const lights = findRepository("alarm-lights")

/** Work on the sensors and alarms of the cold room, the newest first. */
export const coldRoom: readonly FirstSession[] = [
  {
    title: "Simulate a power cut of six hours",
    project: "coldRoom",
    daysAgo: 12 * minute,
    helpers: [
      {
        agent: "measurer",
        task: "Replay the readings of the last power cut at every outside temperature from 0 to 35 °C.",
        takesMs: 4 * 60 * 1000,
        found: "Below 12 °C outside the room holds for 7 h 40 min. At 30 °C it's 3 h 5 min."
      },
      {
        agent: "reader",
        task: "Find out which cheeses spoil first, and at how many degree-hours.",
        takesMs: 55 * 60 * 1000,
        found: "The fresh ones: 14 degree-hours above 8 °C. Hard cheese doesn't mind a day."
      }
    ],
    turns: [
      [
        "Simulate a power cut of six hours in July and tell me what we'd lose, and when somebody has to drive over.",
        (turn) =>
          turn.say(
            "In July you have **three hours** until the fresh cheese is at risk, and five for the soft one. The alarm should call somebody after 90 minutes, not after four hours as it does now."
          )
      ]
    ]
  },
  {
    title: "Alarm while the door is open",
    project: "coldRoom",
    daysAgo: 0.5,
    isUnseen: true,
    pullRequest: {
      title: "Raise the alarm also while the door is open",
      number: 57,
      review: "required",
      isMergedByHand: true
    },
    turns: [
      [
        "The door stood open for twenty minutes last night and nobody got an alarm.",
        (turn) =>
          turn
            .read("cold_room/alarm.py", 141)
            .edit(
              "cold_room/alarm.py",
              77,
              "    if reading.celsius > limit and reading.door_closed:",
              "    if reading.celsius > limit:"
            )
            .run("pytest -q", { prints: "88 passed in 5.07s" })
            .say(
              "An open door kept the alarm quiet, so that loading didn't ring it. Now it rings once the room is above its limit for five minutes, whatever the door does."
            )
      ]
    ]
  },
  {
    title: "Morning check of the sensors",
    project: "coldRoom",
    daysAgo: 0.9,
    loop: {
      prompt: "Look at last night's readings and tell me only what is odd.",
      cron: "0 7 * * 1-5"
    },
    turns: [
      [
        "Look at last night's readings and tell me only what is odd.",
        (turn) =>
          turn
            .run("python -m cold_room.report --night", {
              prints:
                "sensor-1  2.8–4.1 °C\nsensor-2  2.9–4.0 °C\nsensor-3  no readings 02:14–02:31"
            })
            .say(
              "One thing: sensor 3 was silent for 17 minutes after two. The others saw nothing, so it was the radio and not the room."
            )
      ]
    ]
  },
  {
    title: "Lights blink too fast for Ole",
    project: "coldRoom",
    daysAgo: 1.8,
    pullRequest: {
      title: "Blink twice a second at most",
      number: 12,
      state: "merged",
      repository: lights
    },
    turns: [
      [
        "Ole gets headaches from the alarm lights. Can they blink slower and still be noticed?",
        (turn) =>
          turn
            .read("src/main.c", 212)
            .edit("src/main.c", 40, "#define BLINK_MS 60", "#define BLINK_MS 500")
            .say(
              "They blink twice a second now, which is what the rules for visible alarms ask for. Sixteen times, as before, is in the range that makes people ill."
            )
      ]
    ]
  },
  {
    title: "Sensor 2 drifts",
    project: "coldRoom",
    daysAgo: 2.7,
    turns: [
      [
        "Sensor 2 shows half a degree more every month. Broken?",
        (turn) =>
          turn
            .run("python -m cold_room.compare 1 2 --months 6", {
              prints: "difference  Nov 0.1  Dec 0.1  Jan 0.6  Feb 1.0  Mar 1.5  Apr 2.1"
            })
            .say(
              "Yes, since January. It stands where the fan was moved to, and ice on the probe looks just like this. Thaw it and compare for a day before you buy a new one."
            )
      ]
    ]
  },
  {
    title: "Readings survive a restart",
    project: "coldRoom",
    daysAgo: 3.4,
    pullRequest: { title: "Write readings down before sending them", number: 54, state: "merged" },
    turns: [
      [
        "When the little computer restarts we lose the readings of the last hour. The inspector wants all of them.",
        (turn) =>
          turn
            .create(
              "cold_room/journal.py",
              'class Journal:\n    """Readings that the service has not confirmed yet."""\n'
            )
            .run("pytest -q", { prints: "87 passed in 4.98s" })
            .say(
              "Each reading is on the card before it's sent, and goes away once the service has it. I pulled the plug forty times in the simulator and lost none."
            )
      ]
    ]
  },
  {
    title: "A page for the inspector",
    project: "coldRoom",
    daysAgo: 4.6,
    turns: [
      [
        "The inspector comes in May. She wants the temperatures of any day on one page.",
        (turn) =>
          turn
            .create(
              "cold_room/templates/day.html",
              "<h1>{{ day }}</h1>\n<figure>{{ chart }}</figure>\n"
            )
            .say(
              "Choose a day, print a page: the curve of all sensors, the limit as a line, and every alarm with who answered it."
            )
      ]
    ]
  },
  {
    title: "SMS to whoever is on duty",
    project: "coldRoom",
    daysAgo: 5.7,
    turns: [
      [
        "Alarms should go to whoever is on duty, not always to me.",
        (turn) =>
          turn
            .read("cold_room/people.toml", 18)
            .say(
              "I can read the duty plan from your calendar. If nobody answers in ten minutes, the next person gets it, and you're the last one in the row. Does that suit you?"
            )
      ],
      [
        "Yes, but Ole never before six.",
        (turn) =>
          turn
            .edit("cold_room/people.toml", 7, 'name = "Ole"', 'name = "Ole"\nfrom = "06:00"')
            .run("pytest -q", { prints: "84 passed in 4.90s" })
            .say("Ole sleeps until six. Before that the alarm skips him.")
      ]
    ]
  },
  {
    title: "Battery life of the door sensor",
    project: "coldRoom",
    daysAgo: 7.1,
    turns: [
      [
        "The battery of the door sensor lasts three weeks. The box says a year.",
        (turn) =>
          turn
            .read("firmware/door.py", 66)
            .edit(
              "firmware/door.py",
              29,
              "while True:\n    send(state())",
              "while wait_for_change():\n    send(state())"
            )
            .say(
              "It sent its state four times a second, changed or not. Now it sleeps until the door moves. By my sum that gives fourteen months."
            )
      ]
    ]
  },
  {
    title: "Move to the new sensor library",
    project: "coldRoom",
    daysAgo: 8.8,
    isArchived: true,
    turns: [
      [
        "The old sensor library is no longer looked after. What would a change cost us?",
        (turn) =>
          turn
            .run("pip index versions tempwire", { prints: "tempwire (4.2.0)" })
            .fail("No machine was free for this session. Nothing has been changed.", "no_machine")
      ]
    ]
  },
  {
    title: "Explain the alarm log to me",
    project: "coldRoom",
    daysAgo: 9.9,
    turns: [
      [
        "What does E17 in the alarm log mean? It's there every Sunday.",
        (turn) =>
          turn
            .run('grep -n "E17" -r cold_room', {
              prints: 'cold_room/codes.py:31:E17 = "clock moved by more than 2 s"'
            })
            .say(
              "The clock was set right, by more than two seconds. That happens on Sundays since the router restarts then. It's harmless."
            )
      ]
    ]
  },
  {
    title: "Fahrenheit for the American buyer",
    project: "coldRoom",
    daysAgo: 11.2,
    isArchived: true,
    turns: [
      [
        "Can the day page show Fahrenheit as well? Only when it's asked for.",
        (turn) =>
          turn
            .edit(
              "cold_room/day.py",
              52,
              '    return f"{celsius:.1f} °C"',
              '    return f"{celsius:.1f} °C" if unit == "c" else f"{celsius * 1.8 + 32:.0f} °F"'
            )
            .run("pytest -q", { prints: "81 passed in 4.71s" })
            .say("Add `?unit=f` to the address of any day.")
      ]
    ]
  },
  {
    title: "Test the siren without waking the harbour",
    project: "coldRoom",
    daysAgo: 12.5,
    turns: [
      [
        "I want to test the siren every month, but quietly.",
        (turn) =>
          turn
            .create(
              "cold_room/siren_test.py",
              "def test_siren(seconds: float = 0.2) -> bool:\n    ...\n"
            )
            .say(
              "`make siren-test` gives a chirp of a fifth of a second and checks with the microphone that it was heard."
            )
      ]
    ]
  }
]
