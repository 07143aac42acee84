/*
 * Draws the particles of a condition as decoration that takes no clicks and is hidden from screen
 * readers. Each particle is itself the inline style of a span, while its class supplies the
 * movement.
 */
import {
  flashes,
  gusts,
  raindrops,
  snowflakes,
  stormDrops,
  type Particle
} from "./weatherParticles.ts"

/** What moves over the card, and the class that moves it. */
const layers = {
  rain: [["weather-drop", raindrops]],
  storm: [
    ["weather-flash", flashes],
    ["weather-drop", stormDrops]
  ],
  snow: [["weather-flake", snowflakes]],
  wind: [["weather-gust", gusts]]
} as const satisfies Readonly<Record<string, readonly (readonly [string, readonly Particle[]])[]>>

export type WeatherLayerKind = keyof typeof layers

/**
 * Keys join class, left, top and width, so two particles of one class must differ in one of these.
 */
export function WeatherLayer({ kind }: { readonly kind: WeatherLayerKind }) {
  return (
    <div aria-hidden className="pointer-events-none absolute inset-0 -z-1 overflow-hidden">
      {layers[kind].flatMap(([className, particles]) =>
        particles.map((particle) => (
          <span
            key={`${className} ${particle.left} ${particle.top} ${particle.width}`}
            className={className}
            style={particle}
          />
        ))
      )}
    </div>
  )
}
