/** The payment app of another house on this phone. */
export interface PaymentApp<Ticket> {
  isInstalled(): Promise<boolean>
  /** Answers whether it took the money; it didn't when the player thought better of it. */
  pay(ticket: Ticket): Promise<boolean>
}

/** An order in the words of WeChat's payment service. */
export type WechatTicket = Record<'appid' | 'noncestr' | 'package' | 'partnerid' | 'prepayid' | 'timestamp' | 'sign', string>

/** What is bought in Apple's shop. The app finishes the purchase, not Apple. */
interface AppleTicket {
  productid: string
  username: string
  quantity: 1
  manualFinishTransaction: true
}

/** A purchase in Apple's shop. `username` carries the order that it pays for. */
export interface Transaction {
  /** "1" when it is paid. */
  transactionState: string
  transactionReceipt: string
  payment: { username: string }
}

export interface AppleShop {
  /** Paid, and not finished by the app. */
  unfinished(): Promise<Transaction[]>
  buy(ticket: AppleTicket): Promise<Transaction>
  /** Apple forgets the purchase: only for what the service has credited. */
  finish(transaction: Transaction): Promise<void>
}

/** The ways to pay that this phone offers. */
interface WaysToPay {
  weixin?: PaymentApp<WechatTicket>
  ali?: PaymentApp<string>
  apple?: AppleShop
}

/** A browser has none of them: there, the service names a page to pay at. */
export const waysToPay: WaysToPay = {}
