/** An answer with everything that can stand in one. */
export const answerText = `You have about 4 hours and 40 minutes, as long as the door stays shut. The room warms the way tea cools, only in reverse: $T(t) = T_{hall} - (T_{hall} - T_0)\\,e^{-kt}$. Your log gives \`k = 0.0575\` per hour.[^1]

## What an open door costs

| Room at the start | Door shut | Opened every hour |
| :-- | --: | --: |
| 2 °C | 6 h 36 min | 4 h 48 min |
| **4 °C**, your usual | 4 h 40 min | 3 h 24 min |
| 5 °C | 3 h 37 min | 2 h 38 min |

## What to do first

1. **Keep the door shut.** Each opening costs about 25 minutes.
2. **Set the alarm to 6 °C, not 8.** That leaves you two and a half hours to act.
   - The sensor by the door runs ~~three~~ two degrees warm
   - Its [manual](https://example.com/sensors/manual) says how to correct that
3. **Move the soft cheese to the back wall,** the coldest spot in the log.

Before the weekend:

- [x] Log exported
- [ ] Alarm set
- Seals checked, as *Anna* wrote:

> The lower seal is brittle. It keeps the cold in for now,
> but not through another summer.

### The alarm can work it out itself

Give it the temperature of the room, and it returns the hours you have left.

\`\`\`python
from math import log

def hours_left(room, hall=21.0, limit=8.0, k=0.0575):
    """Hours until the room reaches the limit, door shut."""
    return log((hall - room) / (hall - limit)) / k
\`\`\`

It solves the formula above for the time:

$$
t = \\frac{1}{k}\\,\\ln\\frac{T_{hall} - T_0}{T_{hall} - T_{limit}}
$$

---

This is how the room and the hall lie:

\`\`\`svg
<svg viewBox="0 0 240 80" width="480" height="160" fill="none" stroke="#135548" stroke-width="2">
  <path d="M8 8h96v64H8zM104 8h128v64H104zM104 28v24" />
</svg>
\`\`\`

ثلاجة الجبن الطري تبقى باردة أكثر من أربع ساعات.

[^1]: Rows 6,112 to 6,180 of the log, the night of 12 March.
`
