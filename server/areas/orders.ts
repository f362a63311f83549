/** Orders of plans and credits, and the credit history. */
import { Hono, type Context } from 'hono'
import type { PaymentMethod } from '@/services/payments/methods'
import { answer, type OwnRefusal, Refusal } from '../answers'
import { API, area } from '../area'
import { bodyOf, mapPage, pageOf, queryOf } from '../fields'
import { requireUser } from '../local'
import {
  createOrder,
  isSettled,
  type Order,
  orderOf,
  orders,
  orderStatus,
  paymentParams,
  payments,
} from '../world/orders'
import { type CreditBatch, creditBatches, type CreditEntry, creditEntries } from '../world/credits'
import { isPaymentMethod } from '../world/paymentMethods'
import { serverTime } from '../world/views'
import { creditPacks, membershipOf, products, renewsAlready } from '../world/membership'
import { texts } from '../texts'

/**
 * Places orders, takes in purchases reported from the app stores, and lists a user's credits.
 * `orderIn` checks product, payment method and running subscription before it creates an order,
 * and serves both the general route and the one for Google Play. The two verify routes work the
 * other way round: they find a payment by its transaction id, mark it as received, and go from
 * there to its order. The refusals come first as pairs of a key and its texts.
 */
const notForSale: OwnRefusal = [
  'PRODUCT_UNAVAILABLE',
  texts(
    'This isn’t for sale any more. Please choose again',
    '商品已下架，请重新选择',
    'Das gibt es nicht mehr zu kaufen. Bitte wähle noch einmal',
    'لم يعد هذا معروضًا للبيع. اختر مجددًا',
  ),
]
/**
 * The Google Play route recognises this refusal by its key and turns it into an ordinary answer.
 */
const alreadySubscribed: OwnRefusal = [
  'ALREADY_SUBSCRIBED',
  texts(
    'You already have this plan',
    '您已订阅该会员',
    'Diesen Tarif hast du schon',
    'لديك هذه الباقة بالفعل',
  ),
]
const appleIsConfirming: OwnRefusal = [
  'APPLE_AWAITING_NOTIFICATION',
  texts(
    'Apple is confirming your payment',
    '等待 Apple 官方通知确认',
    'Apple bestätigt gerade deine Zahlung',
    'تقوم Apple بتأكيد دفعتك',
  ),
]
const ofAnotherOrder: OwnRefusal = [
  'APPLE_STALE_TRANSACTION',
  texts(
    'This receipt belongs to another order',
    '该凭证属于其他订单',
    'Dieser Beleg gehört zu einer anderen Bestellung',
    'هذا الإيصال يخص طلبًا آخر',
  ),
]
const ofAnotherAccount: OwnRefusal = [
  'APPLE_OTHER_ACCOUNT',
  texts(
    'This purchase belongs to another QOVA account',
    '该购买属于其他 QOVA 账号',
    'Dieser Kauf gehört zu einem anderen QOVA-Konto',
    'هذا الشراء يخص حساب QOVA آخر',
  ),
]
/** Added to refusals of receipts that belong to another order. The phone then finishes the store's transaction. */
const taken = { status: 20200, data: { finish_transaction: true } }

export default area(API, (local) => {
  const routes = new Hono()

  // Turns the body of a request into an order. A route may fix the payment method; otherwise the
  // body names it. Every refusal comes before `createOrder`, so a refused request leaves no order
  // behind.
  const orderIn = async (context: Context, method?: PaymentMethod): Promise<Order> => {
    const user = requireUser(local, context)
    const fields = await bodyOf(context)
    const id = fields.number('tier_id')
    // Plans and credit packs are looked up by id in one joined list, so an id must not occur in
    // both: the plan would win.
    const product = [...products, ...creditPacks].find((candidate) => candidate.id === id)
    if (!product) throw new Refusal(notForSale)
    const chosen = method ?? fields.text('payment_method')
    if (!isPaymentMethod(chosen)) throw new Refusal('INVALID_REQUEST')
    // Credit packs may lack `has_continuous`, hence the `in` test. Only a renewing plan is refused
    // when it is already running; anything else can be bought again.
    const renews = 'has_continuous' in product && product.has_continuous
    if (renews && renewsAlready(local, user.id, id)) throw new Refusal(alreadySubscribed)
    // The amount comes from the product and never from the request.
    const facts = { userId: user.id, productId: id, amount: product.price, method: chosen }
    return createOrder(local, facts)
  }

  routes.post('/orders', async (context) => {
    const order = await orderIn(context)
    return answer(context, {
      trade_no: order.tradeNo,
      apple_app_account_token: order.accountToken,
      payment_params: paymentParams(order),
    })
  })

  routes.get('/orders/:trade/status', (context) => {
    const user = requireUser(local, context)
    const order = orders(local).get(context.req.param('trade'))
    // For an unknown trade number the left side is `undefined`, so it gets the same 404 as an
    // order of another user. After this line `order` is certain to exist.
    if (order?.userId !== user.id) throw new Refusal('NOT_FOUND', { http: 404 })
    const status = orderStatus(local, order)
    return answer(context, {
      status,
      trade_no: order.tradeNo,
      amount: order.amount,
      currency: order.currency,
    })
  })

  /** Grants the order that the receipt names, even if the phone names another. */
  routes.post('/orders/apple-verify', async (context) => {
    const user = requireUser(local, context)
    const fields = await bodyOf(context)
    const id = fields.text('transaction_id')
    const payment = payments(local).find(({ transactionId }) => transactionId === id)
    if (!payment) throw new Refusal('NOT_FOUND', { http: 404 })
    // Set before any of the refusals below, so the receipt counts as received even if this request
    // ends in one of them.
    payment.isReceived = true
    const order = orderOf(local, payment)
    // The result isn't needed here; the call is what brings the order up to date. It comes before
    // the check of the account, so the order's owner gets it even when somebody else's phone sends
    // the receipt.
    if (order) orderStatus(local, order)
    if (order && order.userId !== user.id) throw new Refusal(ofAnotherAccount, taken)
    // Comes after the check of the account: a user with a foreign receipt is told so at once and
    // isn't left waiting for a confirmation.
    if (!isSettled(local, payment)) throw new Refusal(appleIsConfirming)
    const asked = fields.text('trade_no')
    // A trade number that starts with `restore_` stands for no particular order and passes.
    // Otherwise it must match: a receipt for order `A` sent with `B` is refused, though `A` has
    // been brought up to date above.
    if (order && asked !== order.tradeNo && !asked.startsWith('restore_')) {
      throw new Refusal(ofAnotherOrder, taken)
    }
    // A payment without an order has no membership to report and answers with empty strings.
    const held = order && membershipOf(local, order.userId)
    return answer(context, { tier_name: held?.tier_name ?? '', end_time: held?.end_time ?? '' })
  })

  routes.post('/orders/google-play/create', async (context) => {
    const user = requireUser(local, context)
    // Read outside the `try`, because the `catch` below needs it to name the plan that the user
    // already has.
    const held = membershipOf(local, user.id)
    try {
      const order = await orderIn(context, 'google_play')
      // The `!` holds because `orderIn` has just found this id in the same two lists.
      const product = [...products, ...creditPacks].find(({ id }) => id === order.productId)!
      return answer(context, {
        state: 'created',
        trade_no: order.tradeNo,
        product_id: product.google_play_product_id,
        product_type: product.type === 'credit_pack' ? 'inapp' : 'subs',
        account_id: order.accountToken,
      })
    } catch (error) {
      // Only the refusal for a running plan becomes an answer. All others, such as a product that
      // isn't for sale, go on to the caller.
      if (!(error instanceof Refusal && error.key === alreadySubscribed[0])) throw error
      return answer(context, { state: 'already_subscribed', tier_name: held?.tier_name })
    }
  })

  routes.post('/orders/google-play/verify', async (context) => {
    const user = requireUser(local, context)
    const token = (await bodyOf(context)).text('purchase_token')
    const payment = payments(local).find(({ transactionId }) => transactionId === token)
    if (!payment) throw new Refusal('NOT_FOUND')
    const order = orderOf(local, payment)
    // Returns before the payment is marked, so a purchase of another user stays untouched. The
    // Apple route marks first and refuses later.
    if (order && order.userId !== user.id) return answer(context, { state: 'inactive' })
    payment.isReceived = true
    // With an order its own status decides; a payment without one has only its settlement to go
    // by.
    const isPaid = order ? orderStatus(local, order) === 'paid' : isSettled(local, payment)
    return answer(context, { state: isPaid ? 'paid' : 'pending', trade_no: order?.tradeNo })
  })

  // The status follows from the balance alone: 1 credit left is `active`, 0 is `used`. A batch
  // without an expiry sends `null`.
  const batchRecord = (batch: CreditBatch) => ({
    id: batch.id,
    status: batch.balance > 0 ? 'active' : 'used',
    balance: batch.balance,
    initial_amount: batch.initial,
    created_at: serverTime(batch.grantedAt),
    expire_time: batch.expiresAt ? serverTime(batch.expiresAt) : null,
    source_type: batch.source,
    source_type_text: batch.text,
    description: '',
  })
  routes.get('/user/credit-batches', (context) =>
    answer(context, creditBatches(requireUser(local, context)).map(batchRecord)),
  )

  const entryRecord = ({ id, action, text, credit, at }: CreditEntry) => ({
    id,
    action,
    action_text: text,
    description: '',
    credit,
    created_at: serverTime(at),
  })
  routes.get('/user/credit-history', (context) => {
    const query = queryOf(context)
    const type = query.text('type', 'all')
    // `>` binds tighter than `===`. For `income`, +50 gives true === true and stays, while -20
    // drops out. Any other type except `all` turns this round: -20 gives false === false and
    // stays, as does an entry of 0.
    const wanted = creditEntries(requireUser(local, context)).filter(
      ({ credit }) => type === 'all' || (type === 'income') === credit > 0,
    )
    const { list, pagination } = mapPage(pageOf(wanted, query), entryRecord)
    return answer(context, { items: list, total_pages: pagination.total_pages })
  })
  return routes
})
