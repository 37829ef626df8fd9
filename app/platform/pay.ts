import type { Order } from '../../protocol/endpoints/activity'

/** The payment app of another house on this phone. */
export interface PaymentApp<Ticket> {
  isInstalled(): Promise<boolean>
  /** Answers whether it took the money; it didn't when the player thought better of it. */
  pay(ticket: Ticket): Promise<boolean>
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
  buy(what: { productid: string; username: string }): Promise<Transaction>
  /** Apple forgets the purchase: only for what the service has credited. */
  finish(transaction: Transaction): Promise<void>
}

/** The ways to pay that this phone offers. */
export interface WaysToPay {
  weixin?: PaymentApp<NonNullable<Order['weixin']>>
  ali?: PaymentApp<NonNullable<Order['ali']>>
  apple?: AppleShop
}

/** A browser has none of them: there, the service names a page to pay at. */
export const waysToPay: WaysToPay = {}
