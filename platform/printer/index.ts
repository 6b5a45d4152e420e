export { hasBluetooth, hasPrinter, printOverBluetooth } from './bluetooth'
export { getPrintBuffer, type ReceiptLine } from './commands'
export { browserPrinters, printOverSerial } from './serial'
