import './recharge'
