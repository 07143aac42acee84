/*
 * Holds the made-up surroundings that the agent's scripts play in: for each known project its
 * commands, its test output and one fault with its repair. The parts of an entry belong together,
 * so a change to one mostly asks for a change to others. Projects without an entry share a general
 * one.
 */
import { codeProjectIds } from "../projects/firstProjects.ts"

/** What the agent finds in a project's folder. */
export interface Workplace {
  readonly test: string
  /** What the tests print while something is wrong, and afterwards. */
  readonly broken: string
  /**
   * Counts as many tests as broken does: 1 failed and 211 passed there become 212 passed here.
   */
  readonly whole: string
  /** The place of the fault. */
  readonly file: string
  /**
   * The length that is read, while line is where the edit goes; line must not exceed it.
   */
  readonly lines: number
  readonly line: number
  readonly before: string
  readonly after: string
  readonly cause: string
  readonly release: string
}

const webShop: Workplace = {
  test: "npm test",
  broken:
    " ✗ basket/total.test.ts > adds the deposit of returned jars\n   expected 1840 to be 1780\n\n 1 failed, 211 passed (3.4 s)",
  whole: " 212 passed (3.3 s)",
  file: "src/basket/total.ts",
  lines: 64,
  line: 38,
  before: "  const deposit = jars * DEPOSIT_CENTS",
  after: "  const deposit = (jars - returnedJars) * DEPOSIT_CENTS",
  cause: "Jars that come back still counted towards the deposit",
  release: "npm run deploy -- production"
}

const coldRoom: Workplace = {
  test: "pytest -q",
  broken:
    "FAILED tests/test_alarm.py::test_door_left_open - AssertionError: no alarm after 600 s\n1 failed, 87 passed in 5.12s",
  whole: "88 passed in 5.07s",
  file: "cold_room/alarm.py",
  lines: 141,
  line: 77,
  before: "    if reading.celsius > limit and reading.door_closed:",
  after: "    if reading.celsius > limit:",
  cause: "A warm room raised no alarm while its door stood open",
  release: "make flash HOST=sensor-2.local"
}

/**
 * For a gross price of 119 at a rate of 19, before gives 22.61, rounded to 23, and after gives 19.
 */
const marketStall: Workplace = {
  test: "cargo test",
  broken:
    "test receipt::tests::splits_vat_by_rate ... FAILED\n\ntest result: FAILED. 54 passed; 1 failed; finished in 0.41s",
  whole: "test result: ok. 55 passed; 0 failed; finished in 0.40s",
  file: "src/receipt.rs",
  lines: 203,
  line: 118,
  before: "        let vat = (gross * rate / 100).round();",
  after: "        let vat = (gross * rate / (100 + rate)).round();",
  cause: "The receipt took the tax of the price before tax",
  release: "cargo run --release --bin push-to-tills"
}

/**
 * Day 365 gives 53 by the old line, though an ISO week that begins in late December can be week 1.
 */
const anyOther: Workplace = {
  test: "make test",
  broken: "dates: a week that begins in December ... not ok\n1 of 37 failed",
  whole: "37 of 37 ok",
  file: "src/dates.ts",
  lines: 92,
  line: 51,
  before: "  return Math.ceil(dayOfYear / 7)",
  after: "  return isoWeek(date)",
  cause: "Weeks were counted from 1 January and not from the first Monday",
  release: "make release"
}

const workplaces: Readonly<Record<string, Workplace>> = {
  [codeProjectIds.webShop]: webShop,
  [codeProjectIds.coldRoom]: coldRoom,
  [codeProjectIds.marketStall]: marketStall
}

/**
 * The check for an own key keeps an id such as "constructor" from finding what every object
 * inherits; it gets anyOther instead.
 */
export const workplaceOf = (projectId: string): Workplace =>
  (Object.hasOwn(workplaces, projectId) && workplaces[projectId]) || anyOther
