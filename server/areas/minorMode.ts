/** Minor mode: kept for each device, protected by an adult's phone number and a four-digit password. */
import { Hono } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { RESEND_SECONDS, sendCode } from '../codes'
import { bodyOf, type Fields } from '../fields'
import { phoneOf, phoneText } from '../phones'
import { maskPhone } from '../world/views'
import { checkPassword } from '../wrongPasswords'
import { requireCode } from './signIn'

/**
 * Stores one guard for each device and changes it by way of codes and passwords. No sign-in is
 * involved: the device key in the body picks the guard. Enabling needs a code sent to a phone and
 * binds that phone, switching off and on again needs the password, and a forgotten password is
 * replaced with a new code to the bound phone. Guards are not removed here, so a device stays
 * bound while the mode is off.
 */
interface Guard {
  enabled: boolean
  /**
   * The full number as phoneText writes it. Later requests are compared in that same form, and
   * only the mask is sent to the app.
   */
  phone: string
  mask: string
  /**
   * Text, not a number, so that a password such as 0042 keeps its zeros.
   */
  password: string
}

const guards = areaState(() => new Map<string, Guard>())

/**
 * The type goes in front of the key, so equal keys on different types of device stay apart. Only
 * the key is required.
 */
function deviceOf(fields: Fields): string {
  const device = fields.record('device_key')
  const key = device.text('key')
  if (!key) throw new Refusal('INVALID_REQUEST')
  return `${device.text('type')} ${key}`
}

/**
 * Takes the field's name because enabling and resetting send the password under different ones.
 * 0042 passes, 42 and 12345 do not.
 */
function newPassword(fields: Fields, name: string): string {
  const password = fields.text(name)
  if (!/^\d{4}$/.test(password)) throw new Refusal('MINOR_PASSWORD_FORMAT')
  return password
}

/**
 * A device without a guard reads as off and unbound, while a disabled guard still reports its
 * binding and mask.
 */
const stateOf = (guard: Guard | undefined) => ({
  enabled: guard?.enabled ?? false,
  has_binding: guard !== undefined,
  guardian_phone_mask: guard?.mask ?? '',
})

export default area(API, (local) => {
  const routes = new Hono()

  const guardOf = (fields: Fields): Guard => {
    const guard = guards(local).get(deviceOf(fields))
    if (!guard) throw new Refusal('MINOR_NOT_BOUND')
    return guard
  }

  routes.post('/minor-mode/status', async (context) =>
    answer(context, stateOf(guards(local).get(deviceOf(await bodyOf(context))))),
  )

  routes.post('/minor-mode/send-code', async (context) => {
    const fields = await bodyOf(context)
    const phone = phoneText(phoneOf(fields))
    // The guard is looked up only for a reset, since a device that enables the mode for the first
    // time has none yet.
    if (fields.text('purpose') === 'reset_password' && guardOf(fields).phone !== phone) {
      throw new Refusal('INVALID_PHONE')
    }
    if (!sendCode(local, { channel: 'sms', to: phone, purpose: 'minor mode' })) {
      throw new Refusal('PHONE_RATE_LIMITED')
    }
    return answer(context, { retry_after: RESEND_SECONDS })
  })

  routes.post('/minor-mode/enable', async (context) => {
    const fields = await bodyOf(context)
    const phone = phoneOf(fields)
    // The password's form and the device are checked before the code.
    const password = newPassword(fields, 'password')
    const device = deviceOf(fields)
    requireCode(local, 'minor mode', phoneText(phone), fields.text('code'))
    const mask = maskPhone(phone.number)
    const guard = { enabled: true, phone: phoneText(phone), mask, password }
    // Replaces any earlier guard of the device, with its phone and password.
    guards(local).set(device, guard)
    return answer(context, stateOf(guard))
  })

  // Both directions ask for the password and differ only in the value they set.
  for (const [path, enabled] of [
    ['disable', false],
    ['reenable', true],
  ] as const) {
    routes.post(`/minor-mode/${path}`, async (context) => {
      const fields = await bodyOf(context)
      const guard = guardOf(fields)
      const isRight = () => fields.text('password') === guard.password
      // Both paths pass the same name for a device, so wrong attempts at either belong together.
      // The guard is changed only after this call returns.
      checkPassword(local, `minor mode ${deviceOf(fields)}`, isRight, 'MINOR_PASSWORD_INVALID')
      guard.enabled = enabled
      return answer(context, stateOf(guard))
    })
  }

  routes.post('/minor-mode/reset-password', async (context) => {
    const fields = await bodyOf(context)
    const guard = guardOf(fields)
    const password = newPassword(fields, 'new_password')
    if (phoneText(phoneOf(fields)) !== guard.phone) throw new Refusal('INVALID_PHONE')
    // The code has to belong to the bound phone, which the line above has matched with the number
    // sent.
    requireCode(local, 'minor mode', guard.phone, fields.text('code'))
    // Changes the stored guard in place, so whether the mode is on stays as it was.
    guard.password = password
    return answer(context, stateOf(guard))
  })
  return routes
})
