/*
 * Checks on plain data, with no sound server, how programs on the microphone become meeting apps,
 * how two looks at them are compared, and whose microphone is followed. The last two tests turn
 * one listing of sources into objects, choose a monitor and a microphone from them, and match
 * listening programs to these microphones. The short fixtures are shared and never changed; a case
 * that needs another device spreads a copy.
 */
import { expect, it } from "vitest"
import { listMicApps } from "../linux-helper/followMicrophones.ts"
import { chooseMicrophone, chooseMonitor, parseSources } from "../linux-helper/soundServer.ts"
import { compareMicApps, getMeetingAppMicName, getMeetingApps } from "./meetingApps.ts"

const zoom = { identifier: "zoom", name: "ZOOM VoiceEngine", inputDevices: ["Headset"] }
const recorder = { identifier: "audacity", inputDevices: ["Webcam"] }

it("knows the programs in which meetings are held, each once", () => {
  const apps = getMeetingApps([
    recorder,
    { identifier: "Firefox" },
    zoom,
    { identifier: "us.zoom.xos" }
  ])
  // "Firefox" is found because the lookup ignores case, while the identifier comes back as it was
  // given. Both Zoom identifiers lead to the key "zoom", so the first one stays and the second is
  // dropped.
  expect(apps.map(({ key, micApp }) => [key, micApp.identifier])).toEqual([
    ["firefox", "Firefox"],
    ["zoom", "zoom"]
  ])
})

/**
 * Each case names only what differs from this, so a flag that is raised by mistake fails it too.
 */
const nothing = { joined: [], hasOwnerLeft: false, hasGoneQuiet: false, hasComeBack: false }
it.each([
  { when: "it is the first look", before: null, after: [zoom], change: { hasComeBack: true } },
  {
    when: "a call begins",
    before: [recorder],
    after: [recorder, zoom],
    change: { joined: ["zoom"] }
  },
  { when: "it ends", before: [recorder, zoom], after: [recorder], change: { hasOwnerLeft: true } },
  { when: "all leave", before: [recorder], after: [], change: { hasGoneQuiet: true } },
  { when: "one is back", before: [], after: [recorder], change: { hasComeBack: true } }
])("sees what has changed when $when", ({ before, after, change }) => {
  // The owner is Zoom in all cases. When only the recorder leaves, hasOwnerLeft has to stay false,
  // since Zoom wasn't there before; on the first look Zoom counts as no newcomer, since there is
  // nothing to compare with.
  const { joinedMeetingApps, ...rest } = compareMicApps({
    previousApps: before,
    nextApps: after,
    ownerKey: "zoom"
  })
  const joined = joinedMeetingApps.map(({ key }) => key)
  expect({ joined, ...rest }).toEqual({ ...nothing, ...change })
})

it.each([
  { when: "one app uses one", apps: [zoom, recorder], name: "Headset" },
  {
    when: "the other one only passes sound on",
    apps: [{ ...zoom, inputDevices: ["Headset", "ZoomAudioDevice"] }],
    name: "Headset"
  },
  { when: "it uses two", apps: [{ ...zoom, inputDevices: ["Headset", "Desk"] }], name: null },
  { when: "there are two meetings", apps: [zoom, { identifier: "slack" }], name: null },
  { when: "there is no meeting", apps: [recorder], name: null }
])("follows the microphone $name when $when", ({ apps, name }) => {
  // A name needs one meeting app and one device left after filtering: "Headset" with
  // "ZoomAudioDevice" leaves one, "Headset" with "Desk" leaves two and so null.
  expect(getMeetingAppMicName(apps)).toBe(name)
})

/**
 * Source 1 plays back a sink, the other two have "n/a" there. Source 9 has no state, and only
 * source 1 has properties, so the parser has to cope with missing parts.
 */
const list = `Source #1
	State: RUNNING
	Name: out.monitor
	Description: Monitor of Kopfhörer
	Monitor of Sink: out
	Properties:
		device.description = "Monitor of Kopfhörer"

Source #7
	State: SUSPENDED
	Name: desk
	Description: Tischgerät
	Monitor of Sink: n/a

Source #9
	Name: webcam
	Description: Webcam
	Monitor of Sink: n/a
`

it("listens to a microphone, and never takes what the speakers play for one", () => {
  const sources = parseSources(list)
  const server = { sources, defaultSource: "out.monitor", defaultSink: "out" }
  expect(sources.map(({ index }) => index)).toEqual([1, 7, 9])
  expect(chooseMonitor(server)?.name).toBe("out.monitor")
  // The default source is the speakers' monitor here, so the choice passes to the first real
  // microphone. Below, an unknown name falls back to the default, and a list with nothing but the
  // monitor gives null.
  expect(chooseMicrophone(server, null)?.name).toBe("desk")
  expect(chooseMicrophone(server, "Webcam")?.name).toBe("webcam")
  expect(chooseMicrophone({ ...server, defaultSource: "webcam" }, "Gone")?.name).toBe("webcam")
  expect(chooseMicrophone({ ...server, sources: sources.slice(0, 1) }, null)).toBeNull()
})

/** One that listens to a source. */
const output = (id: number, binary: string, source: number, others = {}) => ({
  index: id,
  source,
  corked: false,
  properties: { "application.process.id": String(id), "application.process.binary": binary },
  ...others
})

it("names programs that listen, and neither our own nor those that only draw a level", () => {
  // Without the monitor, the program on source 1 listens to no microphone and must not be named.
  const microphones = parseSources(list).slice(1)
  const outputs = [
    output(10, "chromium", 7),
    output(11, "chromium", 9),
    output(12, "chromium", 7),
    output(13, "obs", 1),
    output(14, "pavucontrol", 7, { resample_method: "peaks" }),
    output(15, "waiting", 7, { corked: true })
  ]
  // Outputs 10 and 11 merge into one program with two devices. Number 12 is taken for our own, 14
  // only measures peaks, and 15 is corked.
  expect(listMicApps(outputs, microphones, (id) => id === 12)).toEqual([
    { identifier: "chromium", inputDevices: ["Tischgerät", "Webcam"] }
  ])
})
