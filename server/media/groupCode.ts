/** The QR code that leads users to their group. */
import { renderSVG } from 'uqr'

const GROUP = 'https://www.qova.example/groups/late-night-canteen'

export const drawGroupCode = (): string => renderSVG(GROUP, { border: 2 })
