import './bills'
import './earnings'
import './recharge'
import './withdrawals'
